import { readFileSync } from 'node:fs';

const template = (name: string) => readFileSync(new URL(`./${name}.md`, import.meta.url), 'utf8');

/** Texts that a new note can begin with, by the names that the application asks for. */
export const templates = new Map(['welcome', 'homework', 'bitcoin'].map((name) => [name, template(name)]));
