import { Columns2, Image, type LucideIcon, Rows2, SquareRadical } from 'lucide-react';
import type { RootStore } from '../../root/root-store';
import type { KivoImageLayout } from '../kivo-view-store';

interface Layout {
  layout: KivoImageLayout;
  icon: LucideIcon;
  /** The key of its name. */
  text: string;
  label: string;
  isAvailable: (root: RootStore) => boolean;
}
const withBoth = ({ kivos }: RootStore) => kivos.currentKivoHasAllImages;

/** What can be shown of a kivo, in the order of the buttons. */
export const kivoLayouts: Layout[] = [
  {
    layout: 'rendered',
    icon: SquareRadical,
    text: 'rendered_image',
    label: 'Rendered image',
    isAvailable: ({ uiStore }) => !!uiStore.kivoView.renderedImageURL,
  },
  {
    layout: 'original',
    icon: Image,
    text: 'original_image',
    label: 'Original image',
    isAvailable: ({ uiStore }) => !!uiStore.kivoView.originalImageRemoteURL,
  },
  { layout: 'column', icon: Rows2, text: 'images_vertically', label: 'Rendered and original images vertically', isAvailable: withBoth },
  { layout: 'row', icon: Columns2, text: 'images_horizontally', label: 'Rendered and original images horizontally', isAvailable: withBoth },
];
