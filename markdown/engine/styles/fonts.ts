// A page of its own has no fonts; the application brings them along and needs none of these addresses.
const publicFonts = 'https://fonts.googleapis.com/css2?family=';
export const serifFontsAddress = 'https://fonts.kivo.example/cmu-serif.css';

const sheets = [
  `${publicFonts}IBM+Plex+Sans:wght@400;500`,
  `${publicFonts}Source+Sans+Pro:wght@400;700`,
  `${publicFonts}Inconsolata`,
  serifFontsAddress,
  `${publicFonts}DM+Mono&display=swap`,
];

export const fontsStyles = sheets.map((address) => `@import url("${address}");\n`).join('');
