// @vitest-environment jsdom
import { expect, test, vi } from 'vitest';
import { appHistory } from '../../core/router/app-history';
import { cleanPages, pass } from '../testing/clean-page';
import type { StoredNote } from '../testing/fake-notes';
import { openPage } from '../testing/open-page';
import { daysToLive, faultsOf, pagesOf, randomDay, wordsOf } from '../testing/random-days';
import { typedText } from './drafts';

cleanPages();

/** Days on which something was lost once. */
const badDays = [810603058, 691309442, 565040421, 40064746, 981614384, 32459160];
const badHardDays = [235319549];

/**
 * One user types, leaves and comes back over a bad line, while a colleague writes into the same notes. On every other day the
 * colleague also restores and deletes, and the page misses what is said while it is offline.
 */
async function live(seed: number) {
  const isHard = seed % 2 === 1 && !badDays.includes(seed);
  const { root, notes, editor, currentData, confirm } = await openPage();
  const { random, oneOf, story, tell, line, spend, answerQuestions } = randomDay(seed, currentData);
  const chance = (share: number) => random() < share;
  const typed = new Set<string>();
  /** Words that the user has given up when he was asked. */
  const givenUp = new Set<string>();
  const giveUp = () => {
    for (const word of wordsOf(typedText(root, currentData.fileToSave?.id ?? '') ?? '')) givenUp.add(word);
  };

  notes.line = line.carry;
  answerQuestions(root, giveUp);
  confirm.mockImplementation(() => {
    const agrees = line.isGood || chance(0.3);
    tell(`takes the other text: ${agrees}`);
    if (agrees) giveUp();
    return agrees;
  });

  const stopListening = appHistory.listen(pagesOf(currentData, editor));
  let count = 0;
  const message = (text: object) => ({ channel: '', text: JSON.stringify(text) });
  const announce = ({ uuid, version, content: _content, ...fields }: StoredNote) =>
    setTimeout(() => {
      // Nobody repeats what was said while the page didn't listen. It looks for itself once it does.
      if (isHard && !root.detector.isOnline) return;
      currentData.handleNoteCollabMessage(message({ id: uuid, version, username: 'bob', client_id: 'other' }));
      root.notes.handleNotesMessage(message({ ...fields, id: uuid, version, client_id: 'other' }));
    }, random() * 1000);
  const colleagueWrites = () => {
    const note = oneOf([...notes.notes.values()]);
    notes.save(note, `${note.content} ${note.uuid}:${1000 + count++}`);
    tell(`a colleague writes into ${note.uuid}: version ${note.version}`);
    announce(note);
  };
  const colleagueRestores = () => {
    const note = oneOf([...notes.notes.values()]);
    const older = oneOf(notes.history.filter(({ uuid }) => uuid === note.uuid)).content;
    if (older === note.content) return;
    for (const word of wordsOf(note.content)) if (!wordsOf(older).includes(word)) givenUp.add(word);
    notes.save(note, older);
    Object.assign(notes.history.at(-1) ?? {}, { isRestored: true });
    tell(`a colleague restores "${older}" in ${note.uuid}: version ${note.version}`);
    announce(note);
  };
  const colleagueDeletes = () => {
    const { uuid, content } = oneOf([...notes.notes.values()]);
    if (notes.notes.size < 3 || root.notes.findNoteByUuid(uuid)?.noteIsUncreated) return;
    for (const word of wordsOf(content)) givenUp.add(word);
    notes.notes.delete(uuid);
    tell(`a colleague deletes ${uuid}`);
    setTimeout(() => root.notes.handleNotesMessage(message({ id: uuid, deleted: true, client_id: 'other' })), random() * 3000);
  };
  const deeds: Record<string, () => unknown> = {
    type() {
      const word = `${root.editorUI.loadedDocumentId}:${count++}`;
      if (appHistory.address().endsWith('/edit') && editor.type(` ${word}`)) {
        typed.add(word);
        tell(`types ${word}`);
      }
    },
    save: () => currentData.documentIsUnsaved && currentData.saveCurrentDocument(),
    go() {
      const address = `/ann/notes/${oneOf([...notes.notes.keys()])}${chance(0.75) ? '/edit' : ''}`;
      tell(`goes to ${address}`);
      return appHistory.push(address);
    },
    create() {
      if (notes.notes.size > 4 || root.notes.isCreatingNote || currentData.documentSaveState !== 'clean') return;
      tell('makes a note');
      root.notes.createNewNoteAsync(`note ${count++}`, undefined, '', true);
    },
    rename() {
      const id = currentData.currentFile?.id;
      if (id && !currentData.currentFile?.noteIsUncreated) root.notes.renameNote(`title ${count++}`, chance(0.5), id);
    },
    lineBreaks() {
      root.detector.setOffline();
      setTimeout(() => {
        root.detector.setOnline();
        const open = currentData.currentFile;
        if (isHard && open && !open.noteIsUncreated) currentData.fetchCurrentNoteUpdates(open.id);
      }, random() * 10_000);
    },
    hide() {
      vi.spyOn(document, 'hidden', 'get').mockReturnValueOnce(true);
      currentData.saveWhenHidden();
    },
    colleagueWrites,
    colleagueRestores,
    colleagueDeletes,
    waitLong: () => pass(8000),
  };
  const often = ['type', 'type', 'type', 'type', 'type', 'go', 'save', 'colleagueWrites', 'create', 'waitLong', 'rename', 'lineBreaks'];
  if (isHard) often.push('type', 'type', 'hide', 'colleagueRestores', 'colleagueDeletes');
  await spend(150, 1500, () => deeds[oneOf(often)]());
  // Text that was put aside comes back with its note.
  for (const uuid of notes.notes.keys()) {
    appHistory.push(`/ann/notes/${uuid}/edit`);
    await pass(60_000);
  }
  stopListening();

  const open = currentData.documentSaveState === 'clean' ? '' : (typedText(root, currentData.fileToSave?.id ?? '') ?? '');
  const offered = root.notes.offeredTexts.list.map(({ text }) => text);
  const stored = new Set([...[...notes.notes.values()].map(({ content }) => content), ...offered].flatMap(wordsOf));
  const lost = [...typed].filter((word) => !stored.has(word) && !givenUp.has(word) && !wordsOf(open).includes(word));
  return {
    faults: [...lost.map((word) => `lost: ${word}`), ...faultsOf(notes.history)],
    story,
    saved: notes.history.length,
    typed: typed.size,
  };
}

test.each(daysToLive(20, [...badDays, ...badHardDays]))('nothing is lost, overwritten or put into another note (SEED=%i)', async (seed) => {
  const { faults, story, typed, saved } = await live(seed);
  expect(typed + saved).toBeGreaterThan(5);
  expect(faults, story.join('\n')).toEqual([]);
});
