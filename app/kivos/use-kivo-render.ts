import { useEffect } from 'react';
import type { KivoRecord } from '../core/files/records';
import { useStores } from '../core/use-stores';
import type { RootStore } from '../root/root-store';
import type { KivoRender } from './renders';

/** Changed kivos have lost their render. Molecules have the colours of a theme. */
function isMissing({ kivos, settings }: RootStore, { id, text }: KivoRecord): boolean {
  const render = kivos.kivoRenders.get(id);
  return !render || (render.darkMode !== settings.darkMode && !!text?.includes('<smiles>'));
}

/** A kivo as typeset text, for observers: whoever shows it asks for it. */
export function useKivoRender(kivo?: KivoRecord | null): KivoRender | undefined {
  const root = useStores();
  const isWanted = !!kivo && isMissing(root, kivo);
  useEffect(() => {
    // Others that show it may have asked by now.
    if (kivo && isWanted && isMissing(root, kivo)) root.kivos.renderKivoQmd(kivo);
  }, [root, kivo, isWanted]);
  return kivo ? root.kivos.kivoRenders.get(kivo.id) : undefined;
}
