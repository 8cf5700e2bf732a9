/** A message of the broker, as it arrived. */
export interface ChannelMessage {
  /** The name that the server gave the channel, without the key. */
  channel: string;
  text: string;
}

/** What the message says; nothing when it isn't JSON. */
export function parseMessage<T>({ channel, text }: ChannelMessage): T | undefined {
  try {
    return JSON.parse(text);
  } catch {
    console.error('Unreadable message on', channel);
  }
}
