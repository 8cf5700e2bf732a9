import { escapeText } from '../sources';

/** A complete page around rendered HTML. Styles and fonts go in as they stand. */
export const generateHtmlPage = (title: string, html: string, styles = '', fonts = ''): string => `<!DOCTYPE html>
<html lang="en-US">
<head>
  <meta charset="UTF-8">
  <title>${escapeText(title)}</title>
  <meta name="viewport" content="width=device-width, initial-scale=1">
  ${fonts}
  ${styles}
</head>
<body>
  <div id="preview" class="preview scrollEditor">
    <div id="container-ruller"></div>
    <div id="preview-content">
      ${html}
    </div>
  </div>
</body>
</html>`;
