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
declare module 'markdown-it-emoji' {
  export { default as full } from 'markdown-it-plugin-shape';
}
declare module 'markdown-it-plugin-shape' {
  import type MarkdownIt from 'markdown-it';

  const plugin: (parser: MarkdownIt, options?: object) => void;
  export default plugin;
}
