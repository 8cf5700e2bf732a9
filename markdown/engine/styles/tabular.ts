import { dark } from './selectors';

/** LaTeX tables. Their cells draw borders by styles of their own, which win over these. */
export const tabularStyles = (useColors = true): string => {
  const colors = (background: string, border: string) =>
    useColors
      ? `background-color: ${background}; border-color: ${border} !important;`
      : 'background-color: transparent; border-color: currentColor !important;';
  return `
.table_tabular table th { border: none !important; padding: 6px 13px; }
.tabular tr { border-top: none !important; border-bottom: none !important; }
.tabular td { border-style: none !important; ${colors('#fff', '#000')} word-break: keep-all; padding: 0.1em 0.5em !important; }
.tabular { display: inline-table !important; height: fit-content; }
.tabular td > p { margin-bottom: 0; margin-top: 0; }
.tabular td._empty { height: 1.3em; }
.tabular td .f { opacity: 0; }
${dark('.tabular tr, .tabular td')} { ${colors('#202226', '#fff')} }
.table_tabular { overflow-x: auto; padding: 0 2px 0.5em 2px; }
.figure_img { margin-bottom: 0.5em; overflow-x: auto; }
`;
};
