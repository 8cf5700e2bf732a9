import { type ErrorEntry, isErrorResponse } from '../http/error-response';

/** Whatever went wrong: a request's failure has a response, our own errors may have a text for the user. */
export interface Failure extends Error {
  code?: string;
  messageForToast?: string;
  response?: { status: number; data?: unknown };
}

export const errorEntries = (failure: Failure): ErrorEntry[] =>
  isErrorResponse(failure.response?.data) ? failure.response.data.errors : [];

/** The name of the server's refusal, such as "obsolete_note". */
export const errorId = (failure: unknown): string | undefined => errorEntries(failure as Failure)[0]?.id;

export const isNetworkError = ({ message }: Failure) => !!message?.includes('Network Error');

/** The status of the server's answer; NaN when there was none. */
export const statusOf = (failure: unknown) => Number((failure as Failure).response?.status);
/** The server understood the request, and declined it. */
export const isRefusal = (failure: unknown) => statusOf(failure) >= 400 && statusOf(failure) < 500;
/** The document was deleted, or this user may no longer see it. */
export const isGone = (failure: unknown) =>
  statusOf(failure) === 404 && ['unknown_note', 'unknown_article'].includes(errorId(failure) ?? '');
/** The server is busy or out of order: the same request may succeed later. Refusals stay refusals. */
export const isWorthRepeating = (failure: unknown) => statusOf(failure) === 429 || statusOf(failure) >= 500;

/** Failures after which the same request may well succeed: the server was out of reach, busy or too slow, or sending was cut off. */
export function isRecoverableError(error: unknown): boolean {
  const failure = error as Failure;
  return (
    [499, 502, 504].includes(Number(failure.response?.status)) ||
    failure.message === 'canceled' ||
    isNetworkError(failure) ||
    failure.code === 'ECONNABORTED'
  );
}
