export { RightNavbar } from './right-navbar';
export { VersionHistoryButton } from './version-history-button';
