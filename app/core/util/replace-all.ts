import { escapeRegExp } from 'lodash-es';

if (!String.prototype.replaceAll) {
  console.log('The browser does not support replaceAll.');
  Object.defineProperty(String.prototype, 'replaceAll', {
    configurable: true,
    writable: true,
    value(this: string, pattern: string | RegExp, replacement: string) {
      return this.replace(pattern instanceof RegExp ? pattern : new RegExp(escapeRegExp(pattern), 'g'), replacement);
    },
  });
}
