import { writeFile } from 'node:fs/promises';
import { CannotConvert } from '../conversions/formats';
import { answer } from '../jobs/answer';
import { exportNote } from './export-note';
import { ownPicturesIn } from './pictures/own-pictures';
import type { ExportTask } from './requests';

answer<ExportTask, string | undefined>(async ({ file, data, ...request }) => {
  try {
    await writeFile(file, await exportNote({ ...request, ownPictures: ownPicturesIn(data) }));
  } catch (error) {
    // Any other failure is tried again.
    if (error instanceof CannotConvert) return error.message;
    throw error;
  }
});
