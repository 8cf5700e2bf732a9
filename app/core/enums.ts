/** The kinds of documents as they stand in the application's addresses, after the user's name. */
export enum DocType {
  notes = 'notes',
  articles = 'articles',
  pdfs = 'pdfs',
  kivos = 'kivos',
}

export enum AlertType {
  warning = 'warning',
  error = 'error',
  info = 'info',
  success = 'success',
}

export enum ValidateStatus {
  default = '',
  error = 'error',
  success = 'success',
  warning = 'warning',
  validating = 'validating',
}

export enum ArticleStatus {
  draft = 'draft',
  published = 'published',
  deleted = 'deleted',
  pending_review = 'pending_review',
}

export enum ArticleType {
  review = 'review',
  research = 'research',
  tutorial = 'tutorial',
}

export enum UploadStatus {
  pending = 'pending',
  uploading = 'uploading',
}

/** What an uploaded file becomes. It decides the size limit and the texts of the upload's notice. */
export enum UploadItemType {
  pdf = 'pdf',
  kivo = 'kivo',
  text = 'text',
  none = 'none',
}

/** The Android app's themes. */
export enum ThemeMode {
  SYSTEM_DEFAULT = 0,
  DARK = 1,
  LIGHT = 2,
}
