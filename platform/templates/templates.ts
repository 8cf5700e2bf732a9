import { readFileSync } from 'node:fs';

const template = (name: string) => readFileSync(new URL(`./${name}.md`, import.meta.url), 'utf8');

/** Texts that a new note can begin with, by the names that the application asks for. The first note of an account has one of its own. */
export const templates = new Map(['first-note', 'welcome', 'homework', 'bitcoin'].map((name) => [name, template(name)]));
