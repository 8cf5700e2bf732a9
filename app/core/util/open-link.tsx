import { notify } from '../../kit';

/** Opens a link's address in a new tab, or says how to get there when the browser blocks it. */
export function openLinkInNewTab(event: { preventDefault: () => void; currentTarget: { href: string } }): void {
  event.preventDefault();
  const { href } = event.currentTarget;
  const tab = window.open(href, '_blank');
  if (tab) {
    // Or the other page could send this one elsewhere.
    tab.opener = null;
    tab.focus();
    return;
  }
  const link = (
    <a href={href} target="_blank" rel="noopener noreferrer">
      {href}
    </a>
  );
  const text = (
    <>Your browser has blocked a popup window. Please click {link} or adjust your browser settings to allow popups for this website.</>
  );
  notify({ kind: 'warning', text, duration: 20 });
}

/** A tab for an address that is still to come: some browsers open one only right after a click. */
export function openTabAhead() {
  const tab = window.open('', '_blank');
  if (tab) tab.opener = null;
  let isUsed = false;
  return {
    goTo(address: string): void {
      isUsed = true;
      if (!tab || tab.closed) return void window.open(address, '_blank', 'noopener,noreferrer');
      const link = Object.assign(tab.document.createElement('a'), { href: new URL(address, location.href).href, rel: 'noreferrer' });
      tab.document.body.append(link);
      link.click();
    },
    closeUnused(): void {
      if (!isUsed) tab?.close();
    },
  };
}
