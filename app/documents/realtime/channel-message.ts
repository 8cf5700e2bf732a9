/** A message of the broker, as it arrived. */
export interface ChannelMessage {
  /** The name that the server gave the channel, without the key. */
  channel: string;
  text: string;
}
