/** The desktop host's pipe: JSON texts in both directions. */
export interface WebChannelTransport {
  send: (message: string) => void;
  onmessage: ((event: { data: string }) => void) | null;
}

enum MessageType {
  signal = 1,
  propertyUpdate = 2,
  init = 3,
  idle = 4,
  invokeMethod = 6,
  connectToSignal = 7,
  disconnectFromSignal = 8,
  response = 10,
}

interface Message {
  type: MessageType;
  id?: number;
  object?: string;
  signal?: number;
  data?: unknown;
  args?: unknown[];
}
type Named = [name: string, index: number];
type Listener = (...args: unknown[]) => void;
export type ChannelObject = Record<string, unknown>;

/**
 * Opens a Qt web channel and gives the objects that the host publishes on it. Their methods take an answer function as
 * last argument, their signals have `connect` and `disconnect`. Properties aren't offered: this host has none.
 */
export function openWebChannel(transport: WebChannelTransport): Promise<Record<string, ChannelObject | undefined>> {
  const answers = new Map<number, (data: unknown) => void>();
  const listeners = new Map<string, Set<Listener>>();
  let lastId = 0;

  const send = (message: Message & { method?: number }) => transport.send(JSON.stringify(message));
  const ask = (message: Omit<Message, 'id'> & { method?: number }, answer: (data: unknown) => void) => {
    const id = ++lastId;
    answers.set(id, answer);
    send({ ...message, id });
  };

  const signal = (object: string, index: number) => {
    const key = `${object} ${index}`;
    const listening = listeners.get(key) ?? new Set();
    listeners.set(key, listening);
    return {
      connect(listener: Listener) {
        if (!listening.size) send({ type: MessageType.connectToSignal, object, signal: index });
        listening.add(listener);
      },
      disconnect(listener: Listener) {
        if (listening.delete(listener) && !listening.size) send({ type: MessageType.disconnectFromSignal, object, signal: index });
      },
    };
  };
  const method =
    (object: string, index: number) =>
    (...args: unknown[]) => {
      const answer = typeof args.at(-1) === 'function' ? (args.pop() as Listener) : () => {};
      ask({ type: MessageType.invokeMethod, object, method: index, args }, answer);
    };

  transport.onmessage = ({ data }) => {
    const message = JSON.parse(data) as Message;
    if (message.type === MessageType.response && message.id !== undefined) {
      answers.get(message.id)?.(message.data);
      answers.delete(message.id);
    } else if (message.type === MessageType.signal) {
      for (const tell of [...(listeners.get(`${message.object} ${message.signal}`) ?? [])]) tell(...(message.args ?? []));
    }
    // The host holds back further updates until it hears that we are done with this one.
    else if (message.type === MessageType.propertyUpdate) send({ type: MessageType.idle });
  };

  return new Promise((ready) => {
    ask({ type: MessageType.init }, (data) => {
      const published = data as Record<string, { methods?: Named[]; signals?: Named[] }>;
      const objects = Object.entries(published).map(([name, { methods = [], signals = [] }]) => [
        name,
        Object.fromEntries([
          ...methods.map(([member, index]) => [member, method(name, index)]),
          ...signals.map(([member, index]) => [member, signal(name, index)]),
        ]),
      ]);
      send({ type: MessageType.idle });
      ready(Object.fromEntries(objects));
    });
  });
}
