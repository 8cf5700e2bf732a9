import axios, { AxiosError, type AxiosResponse, type InternalAxiosRequestConfig } from 'axios';
import { configure } from 'mobx';
import { RootStore } from './root-store';

// So that tests can put their own function in the place of a store's.
configure({ safeDescriptors: false });

export interface SentRequest {
  /** Such as "PATCH /v2/notes/a/content". */
  name: string;
  method: string;
  /** Path and query. */
  path: string;
  /** What was sent: JSON as its value. */
  body: unknown;
  headers: Record<string, string | undefined>;
  config: InternalAxiosRequestConfig;
}

/** A reply's status and body. A plain body stands for status 200. */
export class Reply {
  constructor(
    readonly status: number,
    readonly data: unknown = '',
  ) {}
}
/** The server refuses: `refusal(409, 'obsolete_note')`. */
export const refusal = (status: number, id?: string, message = id) => new Reply(status, { errors: id ? [{ id, message }] : [] });
/** No reply at all. */
export const noReply = () => new AxiosError('Network Error', 'ERR_NETWORK');

type Answer = unknown | ((request: SentRequest) => unknown);

/** Stands in for the server: keeps what is sent, and answers as told, or else with {}. */
export class FakeServer {
  readonly requests: SentRequest[] = [];
  otherwise: Answer = {};
  private readonly answers = new Map<string, Answer>();

  /**
   * `name` is a verb and a path, with or without its query. The answer is a body, a `Reply`, an error, or a function of
   * the request that gives one of them, also later as a promise.
   */
  on(name: string, answer: Answer): this {
    this.answers.set(name, answer);
    return this;
  }
  /** The requests of that name, in order. */
  sent(name: string): SentRequest[] {
    return this.requests.filter((request) => request.name === name || request.name.startsWith(`${name}?`));
  }

  readonly adapter = async (config: InternalAxiosRequestConfig): Promise<AxiosResponse> => {
    const address = new URL(axios.getUri(config), 'http://localhost');
    const method = (config.method ?? 'get').toUpperCase();
    const path = address.pathname + address.search;
    const body = typeof config.data === 'string' && config.data ? JSON.parse(config.data) : config.data;
    // A copy: the client strips the headers of what it hands on.
    const headers = { ...config.headers.toJSON(true) } as SentRequest['headers'];
    const request = { name: `${method} ${path}`, method, path, body, headers, config };
    this.requests.push(request);

    const known = this.answers.get(request.name) ?? this.answers.get(`${method} ${address.pathname}`) ?? this.otherwise;
    const answer = await aborted(config, typeof known === 'function' ? known(request) : known);
    if (answer instanceof Error) throw Object.assign(answer, { config });
    const { status, data } = answer instanceof Reply ? answer : new Reply(200, named(address.pathname, answer));
    const response = { status, data: structuredClone(data), statusText: '', headers: {}, config, request: {} };
    if (status < 400) return response;
    throw new AxiosError(`Request failed with status code ${status}`, AxiosError.ERR_BAD_REQUEST, config, {}, response);
  };
}

/** A note always tells its uuid and version: tests say only what they are about. */
function named(path: string, answer: unknown): unknown {
  const [, uuid] = /^\/v[23]\/notes\/([^/]+)(\/content)?$/.exec(path) ?? [];
  const isRecord = typeof answer === 'object' && answer !== null && !('message' in answer);
  return uuid && isRecord ? { uuid: decodeURIComponent(uuid), version: 1, ...answer } : answer;
}

/** The answer, unless the request is cancelled before it comes. */
const aborted = ({ signal }: InternalAxiosRequestConfig, answer: unknown) =>
  new Promise((resolve, reject) => {
    const cancel = () => reject(new axios.CanceledError());
    if (signal?.aborted) cancel();
    signal?.addEventListener?.('abort', cancel);
    Promise.resolve(answer).then(resolve, reject);
  });

/** A real root store that is ready to send requests to a fake server. Nobody is signed in unless a name is given. */
export function testRoot({ userName = '', server = new FakeServer() } = {}) {
  // Also for clients that are made later, such as the one that signs in.
  axios.defaults.adapter = server.adapter;
  const root = new RootStore();
  root.initAuth();
  if (userName) {
    root.auth.setToken('Bearer test');
    Object.assign(root.user, { userID: 7, userName, userEmail: `${userName}@example.org`, gettingUserName: false });
  }
  return { root, server };
}
