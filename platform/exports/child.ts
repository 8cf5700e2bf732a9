import { writeFile } from 'node:fs/promises';
import { CannotConvert } from '../conversions/formats';
import { answer } from '../jobs/answer';
import { exportNote } from './export-note';
import { ownPicturesIn } from './pictures/own-pictures';
import type { ExportEnd, ExportTask } from './requests';

answer<ExportTask, ExportEnd>(async ({ file, data, ...request }) => {
  const remarks = new Set<string>();
  try {
    await writeFile(file, await exportNote({ ...request, ownPictures: ownPicturesIn(data), remark: (text) => remarks.add(text) }));
    return { remark: [...remarks].join(' ') };
  } catch (error) {
    // Any other failure is tried again.
    if (error instanceof CannotConvert) return { fault: error.message };
    throw error;
  }
});
