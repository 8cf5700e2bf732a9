import { writeFile } from 'node:fs/promises';
import { answer } from '../jobs/answer';
import { exportNote } from './export-note';
import { ownPicturesIn } from './pictures/own-pictures';
import type { ExportTask } from './requests';

answer<ExportTask, void>(async ({ file, data, ...request }) => {
  await writeFile(file, await exportNote({ ...request, ownPictures: ownPicturesIn(data) }));
});
