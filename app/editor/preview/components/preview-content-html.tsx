export const PreviewContentHtml = () => null;
