import { answer } from '../jobs/answer';
import { drawText } from './draw/draw';
import { readPicture } from './read-picture';
import type { Answer, Request, Task, Tasks } from './requests';
import { takePicture } from './take-picture';

type Work<Name extends Task> = (...input: Parameters<Tasks[Name]>) => Promise<ReturnType<Tasks[Name]>>;
const tasks: { [Name in Task]: Work<Name> } = { draw: drawText, take: takePicture, read: readPicture };

answer<Request, Answer>(({ task, input }) => (tasks[task] as (...input: unknown[]) => Promise<Answer>)(...input));
