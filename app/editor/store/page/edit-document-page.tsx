export const EditDocumentPage = (_: { isArticle: boolean }) => null;
