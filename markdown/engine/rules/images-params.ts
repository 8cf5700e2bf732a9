type Attribute = [name: string, value: string];

const size = /[\d.]+(?:%|px|pt|em|cm|mm|in)/i;
const alignments = ['left', 'right', 'center'];

/** A value goes into a style, so it must stay one: nothing may follow it, and it may fetch nothing. */
const asOneValue = (value: string) => (/url\(|\\/i.test(value) ? '' : value.split(';')[0].trim());

/** Reads what stands in braces behind an image, such as "width=50%, align=left". */
export function parseImageParams(text: string | null | undefined, align = ''): Attribute[] | null {
  if (!text) return null;
  const sizes: Attribute[] = [];
  let alignment = align;
  for (const item of text.replaceAll(' ', '').split(',')) {
    const [key, given = ''] = item.split('=');
    const value = asOneValue(given.replace(/["']/g, ''));
    if (alignments.includes(key)) alignment = key;
    else if (key === 'align' && value) alignment = value;
    else if ((key === 'width' || key === 'height') && size.test(value)) sizes.push([key, value]);
  }
  const style = sizes.map(([name, value]) => `${name}: ${value};`).join('');
  return [...sizes, ...(alignment ? [['data-align', alignment] as Attribute] : []), ['style', style]];
}
