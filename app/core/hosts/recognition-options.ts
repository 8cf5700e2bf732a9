import type { SettingsStore } from '../settings/settings-store';

/** How the server reads captures and PDFs. Sent with every capture, and to a mobile host for its own ones. */
export interface RecognitionOptions {
  math_inline_delimiters: readonly [string, string];
  math_display_delimiters: readonly [string, string];
  idiomatic_eqn_arrays: true;
  ocr_version: 2;
  include_diagrams: SettingsStore['showIncludeDiagrams'];
}
