export const PreviewContainer = () => null;
