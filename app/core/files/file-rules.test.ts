import { i18nReady } from 'locales';
import { beforeAll, expect, test } from 'vitest';
import { MAX_IMAGE_SIZE, MAX_TEXT_FILE_SIZE } from '../constants';
import { UploadItemType } from '../enums';
import { getBaseName, getFileExtension, stripFileExtension, trimPdfExtension } from './file-names';
import { assertSupportedFiles, checkTextFileSize, classifyFiles, fileSizeWarningText, uploadFileExtension } from './file-rules';
import { isValidPageRanges } from './page-ranges';
import { readDataFromTextFile } from './text-files';

beforeAll(() => i18nReady);

test.each`
  name                | base             | extension
  ${'archive.tar.gz'} | ${'archive.tar'} | ${'gz'}
  ${'.profile'}       | ${''}            | ${'profile'}
  ${'name.'}          | ${''}            | ${''}
  ${'name'}           | ${''}            | ${''}
`('$name is $base and $extension', ({ name, base, extension }) => {
  expect([getBaseName(name), getFileExtension(name)]).toEqual([base, extension]);
});

test('a PDF name is cut at its last ending, wherever that stands', () => {
  expect(['a.pdf.copy', 'a.pdf.pdf', 'notes', 'A.PDF'].map((name) => trimPdfExtension(name))).toEqual(['a', 'a.pdf', 'notes', 'A.PDF']);
});

test.each`
  name            | kind      | type           | extension
  ${'Report.PDF'} | ${'pdf'}  | ${''}          | ${'.PDF'}
  ${'Report'}     | ${'pdf'}  | ${''}          | ${'.pdf'}
  ${'photo.JPG'}  | ${'kivo'} | ${''}          | ${'JPG'}
  ${'screenshot'} | ${'kivo'} | ${'image/png'} | ${'.kivo'}
  ${'notes.md'}   | ${'text'} | ${''}          | ${'md'}
  ${'notes'}      | ${'text'} | ${''}          | ${''}
`('the notice of $name shows $extension', ({ name, kind, type, extension }) => {
  expect(uploadFileExtension(name, kind, { type })).toBe(extension);
  expect(stripFileExtension(name, extension) + extension).toBe(name.endsWith(extension) ? name : name + extension);
});

test.each`
  ranges            | valid
  ${''}             | ${true}
  ${'1-3, 5, 7-'}   | ${true}
  ${'-3--1'}        | ${true}
  ${'-1'}           | ${true}
  ${'5--1'}         | ${true}
  ${'５－７、９ー'} | ${true}
  ${'0'}            | ${false}
  ${'1-0'}          | ${false}
  ${'3-1'}          | ${false}
  ${'-1--3'}        | ${false}
  ${'1,'}           | ${false}
  ${'1-2-3'}        | ${false}
  ${'a'}            | ${false}
  ${5}              | ${false}
`('pages $ranges', ({ ranges, valid }) => {
  expect(isValidPageRanges(ranges)).toBe(valid);
});

test('a file may have the size of its limit, and not a byte more', () => {
  expect(fileSizeWarningText(MAX_IMAGE_SIZE, UploadItemType.kivo)).toBe('');
  expect(fileSizeWarningText(MAX_IMAGE_SIZE + 1, UploadItemType.kivo)).toBe('Images must be under 10MB');
  checkTextFileSize('é'.repeat(MAX_TEXT_FILE_SIZE));
  expect(() => checkTextFileSize('x'.repeat(MAX_TEXT_FILE_SIZE + 1))).toThrow(
    expect.objectContaining({ name: 'customError', id: 'kivos' }),
  );
});

test('a drop must hold files', () => {
  const drop = (...files: { name: string; size?: number; type?: string }[]) => ({ files: files as unknown as FileList });
  expect(() => assertSupportedFiles(drop())).toThrow(expect.objectContaining({ id: 'file-upload' }));
  expect(() => assertSupportedFiles(drop({ name: 'a.md', size: 1 }, { name: 'Disk.C:', size: 0, type: '' }))).toThrow();
  assertSupportedFiles(drop({ name: 'empty.md', size: 0, type: '' }));
  const file = (name: string, type = '') => new File([], name, { type });
  const kinds = classifyFiles([file('a.TEX'), file('b.md', 'image/png'), file('c.zip')]);
  expect(kinds).toEqual({ hasPdf: false, hasImage: true, hasTextFile: true });
});

test('an old text file is read in its own encoding', async () => {
  const text = 'Привет, это обычный русский текст о математике и о том, как решать уравнения.';
  const bytes = Uint8Array.from(text, (char) => {
    const code = char.charCodeAt(0);
    return code < 0x80 ? code : code - 0x410 + 0xc0;
  });
  const read = await readDataFromTextFile(new File([bytes], ` ${'x'.repeat(120)}.txt`));
  expect(read).toEqual({ baseName: ` ${'x'.repeat(120)}`, title: 'x'.repeat(100), content: text });
});

test('an old Japanese text is read, although its bytes are plain ASCII', async () => {
  const file = new File(['Title: \x1b$BF|K\\8l\x1b(B'], 'a.txt');
  expect((await readDataFromTextFile(file)).content).toBe('Title: 日本語');
});

test.each(['Grüße', 'café', 'plain'])('the short old text %j keeps its letters', async (text) => {
  const bytes = Uint8Array.from(text, (char) => char.charCodeAt(0));
  expect((await readDataFromTextFile(new File([bytes], 'a.txt'))).content).toBe(text);
});
