import { type EventSourceMessage, EventSourceParserStream } from 'eventsource-parser/stream';
import type { KeptSearch } from '../../search/everything/history';
import { getGatewayUrl } from '../config';
import { Endpoints, path, repeated } from './endpoints';

export interface SearchStream {
  /** Sent as JSON. */
  body: object;
  onOpen?: () => void;
  onMessage: (event: EventSourceMessage) => void;
  onClose?: () => void;
  /** A refused reply comes as the reply itself. */
  onError: (error: unknown) => void;
}

export class SearchApi extends Endpoints {
  private running?: AbortController;

  searchFiles(body: object) {
    return this.client.post('/v4/search', body);
  }

  /** Streams the answer of a search. Never fails: an error ends the stream and goes to `onError`, an abort is silent. */
  async searchSSE({ body, onOpen, onMessage, onClose, onError }: SearchStream): Promise<void> {
    const own = new AbortController();
    this.running = own;
    const { signal } = own;
    try {
      const reply = await this.ask(body, signal);
      if (!reply.ok || !reply.body || !reply.headers.get('Content-Type')?.includes('text/event-stream')) throw reply;
      onOpen?.();
      const events = reply.body.pipeThrough(new TextDecoderStream() as TransformStream).pipeThrough(new EventSourceParserStream());
      const reader = events.getReader();
      for (let event = await reader.read(); !event.done; event = await reader.read()) if (!signal.aborted) onMessage(event.value);
      if (!signal.aborted) onClose?.();
    } catch (error) {
      if (!signal.aborted) onError(error);
    } finally {
      own.abort();
    }
  }
  private async ask(body: object, signal: AbortSignal): Promise<Response> {
    const { auth } = this.rootStore;
    const { token } = auth;
    const headers = { 'Content-Type': 'application/json', ...(token && { Authorization: token }) };
    const reply = await fetch(`${await getGatewayUrl()}/v4/search`, { method: 'POST', headers, body: JSON.stringify(body), signal });
    return reply.status === 401 && auth.takeNewerSession(token ?? '') ? this.ask(body, signal) : reply;
  }
  abortSearchSSE() {
    this.running?.abort();
  }

  getSearchHistory() {
    return this.client.get<{ searches?: KeptSearch[] }>('/v4/search');
  }
  deleteSearchHistoryRecord(id: string) {
    return this.client.delete(path`/v4/search/${id}`);
  }
  deleteSearchHistoryRecords(ids: readonly string[]) {
    return this.client.delete(`/v4/search?${repeated('search_ids', ids)}`);
  }
}
