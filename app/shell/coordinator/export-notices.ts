import type { ConversionEntry } from '../../pdfs/exports/conversion-entry';
import type { RootStore } from '../../root/root-store';

/** The button of a finished export. No page can start one yet. */
export function onConversionNotificationClicked(_root: RootStore, _entry: ConversionEntry): void {}

/** The button of an export that a reload has interrupted. */
export function onPendingConversionNotificationClicked(_root: RootStore, _entry: ConversionEntry): void {}
