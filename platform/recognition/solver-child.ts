import { answer } from '../jobs/answer';
import { solve } from './solve/solve';

answer<string, string | undefined>(solve);
