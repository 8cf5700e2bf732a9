/** Each entry brings the database one step on and is never changed once released: the next change is a new entry. */
export const migrations = [
  `
  CREATE TABLE users (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    username TEXT NOT NULL UNIQUE COLLATE NOCASE,
    email TEXT NOT NULL UNIQUE,
    password TEXT NOT NULL,
    created_at TEXT NOT NULL
  );
  CREATE TABLE sign_ins (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
    token_hash BLOB NOT NULL UNIQUE,
    expires_at TEXT NOT NULL
  );
  CREATE INDEX sign_ins_of_user ON sign_ins (user_id);
  CREATE TABLE interactions (
    uuid TEXT PRIMARY KEY,
    user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
    kind TEXT NOT NULL
  );
  CREATE INDEX interactions_of_user ON interactions (user_id);
  CREATE TABLE feedback (
    id TEXT PRIMARY KEY,
    user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
    fields TEXT NOT NULL,
    files TEXT NOT NULL,
    created_at TEXT NOT NULL
  );

  CREATE TABLE folders (
    id TEXT PRIMARY KEY,
    user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
    parent_id TEXT REFERENCES folders ON DELETE CASCADE,
    name TEXT NOT NULL,
    modified_at TEXT NOT NULL
  );
  CREATE UNIQUE INDEX folder_names ON folders (user_id, ifnull(parent_id, ''), name);
  CREATE INDEX folders_inside ON folders (parent_id);

  CREATE TABLE notes (
    uuid TEXT PRIMARY KEY COLLATE NOCASE,
    owner_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
    folder_id TEXT REFERENCES folders ON DELETE SET NULL,
    title TEXT NOT NULL,
    slug TEXT NOT NULL,
    public INTEGER NOT NULL DEFAULT 0,
    version INTEGER NOT NULL DEFAULT 1,
    created_at TEXT NOT NULL,
    modified_at TEXT NOT NULL
  );
  CREATE INDEX notes_of_owner ON notes (owner_id);
  CREATE INDEX notes_in_folder ON notes (folder_id);
  CREATE INDEX notes_by_slug ON notes (slug);
  CREATE INDEX notes_by_slug_uuid ON notes (substr(slug, -37));
  CREATE TABLE note_editors (
    note_uuid TEXT NOT NULL COLLATE NOCASE REFERENCES notes ON DELETE CASCADE,
    user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
    PRIMARY KEY (note_uuid, user_id)
  ) WITHOUT ROWID;
  CREATE INDEX notes_edited_by ON note_editors (user_id);
  CREATE TABLE note_invites (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    note_uuid TEXT NOT NULL COLLATE NOCASE REFERENCES notes ON DELETE CASCADE,
    email TEXT NOT NULL,
    token_hash BLOB UNIQUE,
    expires_at TEXT,
    UNIQUE (note_uuid, email)
  );

  CREATE TABLE revisions (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    note_uuid TEXT NOT NULL COLLATE NOCASE REFERENCES notes ON DELETE CASCADE,
    version INTEGER NOT NULL,
    author INTEGER NOT NULL REFERENCES users,
    name TEXT,
    created_at TEXT NOT NULL,
    UNIQUE (note_uuid, version)
  );
  CREATE TABLE revision_texts (
    revision_id INTEGER PRIMARY KEY REFERENCES revisions ON DELETE CASCADE,
    depth INTEGER NOT NULL,
    base_id INTEGER,
    head INTEGER NOT NULL,
    tail INTEGER NOT NULL,
    text TEXT NOT NULL
  );

  CREATE TABLE articles (
    public_id TEXT PRIMARY KEY,
    user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
    title TEXT NOT NULL,
    article_authors TEXT NOT NULL,
    description TEXT NOT NULL,
    image_url TEXT NOT NULL,
    status TEXT NOT NULL,
    article_type TEXT NOT NULL,
    qmd TEXT NOT NULL,
    created_at TEXT NOT NULL,
    modified_at TEXT NOT NULL
  );
  CREATE INDEX articles_of_user ON articles (user_id);

  CREATE TABLE searches (
    id TEXT PRIMARY KEY,
    user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
    request TEXT NOT NULL,
    created_at TEXT NOT NULL
  );
  CREATE INDEX searches_of_user ON searches (user_id, created_at);
  `,
];
