import { dark } from './selectors';

// In pixels. The menu is placed by the same measures before it is drawn.
export const maxWidthMenu = 320;
export const heightMenuItem = 52;
export const paddingMenu = 5;
export const paddingMenuBottomSmall = 34;

const oneLine = 'overflow: hidden; text-overflow: ellipsis; white-space: nowrap;';

/** The menu that copies a formula or table in another format. On small screens it is a sheet at the bottom. */
export const menuStyle = (): string => `
.qmd-menu, .qmd-menu-item { box-sizing: border-box; }
.qmd-menu { max-width: ${maxWidthMenu}px; position: absolute; background-color: white; color: black; width: auto; padding: ${paddingMenu}px 0;
  border: 1px solid #E5E6EB; margin: 0; cursor: default; font: menu; text-align: left; text-indent: 0; text-transform: none;
  line-height: normal; letter-spacing: normal; word-spacing: normal; word-wrap: normal; white-space: nowrap; float: none; z-index: 201;
  border-radius: 5px; box-shadow: 0 10px 20px #808080; }
.qmd-menu:focus { outline: none; }
.qmd-menu.qmd-menu-sm { max-width: 100vw; padding-bottom: ${paddingMenuBottomSmall}px; border-radius: 0; }
.qmd-menu-item-icon { color: #1e2029; margin-left: auto; align-items: center; flex-shrink: 0; display: none; }
.qmd-menu-item.active .qmd-menu-item-icon { display: flex; }
.qmd-menu-item { padding: 8px 1.25rem; display: flex; background: transparent; height: ${heightMenuItem}px; max-height: ${heightMenuItem}px; }
.qmd-menu-item:focus { outline: none; }
.qmd-menu-item.active { background-color: #e1e0e5; }
.qmd-menu-item-container { overflow: hidden; }
.qmd-menu-item-title { color: #1e2029; ${oneLine} font-size: 14px; line-height: 20px; }
.qmd-menu-item-value { color: #7d829c; ${oneLine} font-size: 12px; line-height: 16px; }
${dark('.qmd-menu-item-title')} { color: #ebefe7; }
${dark('.qmd-menu-item.active .qmd-menu-item-title')} { color: #1e2029; }
${dark('.qmd-menu-item:not(.active) .qmd-menu-item-value')} { color: var(--content-02, #c2c2c2); }
${dark('.qmd-menu')} { background-color: #33363a; border-color: var(--border-menu, #4a4c53); box-shadow: var(--shadow-menu, 0 8px 24px rgb(0 0 0 / 0.4)); }
.qmd-context-menu-overlay { background: rgba(0, 0, 0, 0.56); }
`;
