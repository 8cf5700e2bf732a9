import type { RootStore } from '../../root/root-store';

/** One area of the gateway's interface: turns calls into requests and hands failures on to the caller. */
export abstract class Endpoints {
  constructor(readonly rootStore: RootStore) {}

  protected get client() {
    return this.rootStore.restClient;
  }
}

/** A path with its values encoded, whatever text they hold. */
export const path = (parts: TemplateStringsArray, ...values: (string | number)[]) =>
  parts.reduce((done, part, i) => done + encodeURIComponent(values[i - 1]) + part);

/** "key=a&key=b" */
export const repeated = (key: string, values: readonly string[]) => values.map((value) => `${key}=${encodeURIComponent(value)}`).join('&');

/** Multipart requests name their type, or the client would send the form as JSON. The browser adds the boundary. */
export const MULTIPART = { headers: { 'Content-Type': 'multipart/form-data' } };
