import { answer } from '../jobs/answer';
import { solve } from './solve';

answer<string, string | undefined>(solve);
