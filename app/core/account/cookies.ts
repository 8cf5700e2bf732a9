import { COOKIE_DOMAIN, IS_ON_PREM, LOCALHOST_NAME } from '../config';

/** On the developer's machine and on premises the cookies belong to this very host, else to all hosts of the domain. */
const hostOnly = globalThis.location?.hostname === LOCALHOST_NAME || IS_ON_PREM;

export function getCookie(name: string): string | undefined {
  const text = globalThis.document?.cookie.split('; ').find((cookie) => cookie.startsWith(`${name}=`));
  if (text === undefined) return undefined;
  const value = text.slice(name.length + 1);
  try {
    return decodeURIComponent(value);
  } catch {
    return value;
  }
}

function write(name: string, value: string, forHostOnly: boolean, age = '') {
  const domain = forHostOnly ? '' : `; domain=${COOKIE_DOMAIN}`;
  // biome-ignore lint/suspicious/noDocumentCookie: the cookie store interface is missing in some browsers
  document.cookie = `${name}=${encodeURIComponent(value)}; path=/${domain}${age}`;
}

export const setCookie = (name: string, value: string, forHostOnly = hostOnly) => write(name, value, forHostOnly);
export const removeCookie = (name: string) => write(name, '', hostOnly, '; max-age=0');
