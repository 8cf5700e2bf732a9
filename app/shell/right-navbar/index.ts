export { PdfRightNavbarButtons } from './pdf-buttons';
export { RightNavbar } from './right-navbar';
export { VersionHistoryButton } from './version-history-button';
