import { SUPPORT_ADDRESS } from '../config';

export const DEFAULT_ERROR_TEXT = `Something went wrong, please try again or contact ${SUPPORT_ADDRESS}`;

export interface ErrorEntry {
  /** Stable name of the error, such as "obsolete_note". */
  id?: string;
  message: string;
}

/** What the server says when it refuses a request. */
export interface ErrorResponse {
  errors: ErrorEntry[];
  /** A refusal of this version of the application may carry its name here. */
  id?: string;
}

export const isErrorResponse = (value: unknown): value is ErrorResponse =>
  typeof value === 'object' && value !== null && 'errors' in value && Array.isArray(value.errors);
