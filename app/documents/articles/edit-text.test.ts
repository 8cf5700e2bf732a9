import { parseFrontMatter } from 'markdown/front-matter';
import { expect, test, vi } from 'vitest';
import { ArticleStatus, ArticleType } from '../../core/enums';
import { setYamlForEdit, withStatus } from './edit-text';

const article = {
  public_id: 'x',
  title: 'On sets',
  article_authors: [{ username: 'ann' }, { author: 'B. Bee' }],
  description: '',
  image_url: '<b>https://img.example/a.png</b>',
  article_type: ArticleType.review,
  status: ArticleStatus.pending_review,
  qmd_content: '# Body\n',
};

test('an article is edited as front matter and body', () => {
  expect(setYamlForEdit(article)).toBe(`-------
title: On sets
authors: @ann, B. Bee
description: 
preview_image: https://img.example/a.png
# allowable values: review, research, tutorial
article_type: review
published: false
-------

# Body
`);
});

test.each`
  title                       | line
  ${'On sets'}                | ${'title: On sets'}
  ${'Part one: sets'}         | ${'title: "Part one: sets"'}
  ${'Lecture #2 on sets'}     | ${'title: "Lecture #2 on sets"'}
  ${'1.10'}                   | ${'title: "1.10"'}
  ${'[Draft] On sets'}        | ${'title: "[Draft] On sets"'}
  ${'He said: "sets"'}        | ${'title: "He said: \\"sets\\""'}
  ${'Mail: a@b.org'}          | ${'title: "Mail: a@b.org"'}
  ${'@ann on \\alpha: a \\b'} | ${'title: "@ann on \\\\alpha: a \\\\b"'}
  ${'true'}                   | ${'title: "true"'}
`('the title $title reads back as it was written', ({ title, line }) => {
  vi.spyOn(console, 'log').mockReturnValue();
  const text = setYamlForEdit({ ...article, title });
  expect(text.split('\n')[1]).toBe(line);
  expect(parseFrontMatter(text)).toMatchObject({ metadata: { title }, content: '# Body' });
});

test('a new status changes one line, and nothing that was typed', () => {
  const text = setYamlForEdit(article).replace('On sets', 'On sets, again').replace('# Body', '# Body\npublished: no');
  expect(withStatus(text, ArticleStatus.published)).toBe(text.replace('published: false', 'published: true'));
  const withoutLine = text.replace('published: false\n', '');
  expect(parseFrontMatter(withStatus(withoutLine, ArticleStatus.published)).metadata).toMatchObject({ published: true });
  expect(withStatus('No front matter', ArticleStatus.published)).toBe('No front matter');
});
