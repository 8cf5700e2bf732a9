// The small syntax plugins come without types.
declare module 'markdown-it-deflist' {
  export { default } from 'markdown-it-plugin-shape';
}
declare module 'markdown-it-footnote' {
  export { default } from 'markdown-it-plugin-shape';
}
declare module 'markdown-it-ins' {
  export { default } from 'markdown-it-plugin-shape';
}
declare module 'markdown-it-mark' {
  export { default } from 'markdown-it-plugin-shape';
}
declare module 'markdown-it-sub' {
  export { default } from 'markdown-it-plugin-shape';
}
declare module 'markdown-it-sup' {
  export { default } from 'markdown-it-plugin-shape';
}
declare module 'markdown-it-emoji/lib/data/full.mjs' {
  const emojiByName: Record<string, string>;
  export default emojiByName;
}
declare module 'markdown-it-emoji/lib/data/shortcuts.mjs' {
  const shortcutsByName: Record<string, string[]>;
  export default shortcutsByName;
}
declare module 'markdown-it-plugin-shape' {
  import type MarkdownIt from 'markdown-it';

  const plugin: (parser: MarkdownIt, options?: object) => void;
  export default plugin;
}
