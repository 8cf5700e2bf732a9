import { hostname, networkInterfaces } from 'node:os';

const everywhere = ['0.0.0.0', '::'];
const thisMachine = ['127.0.0.1', '::1'];

/**
 * What people type to reach a platform that listens on `host`. The page's own address goes into the links that they send each other,
 * so a group needs one that works for all: the computer's name, or its number where the network doesn't know the name.
 */
export function addressesOf(host: string): string[] {
  if (thisMachine.includes(host)) return ['localhost'];
  if (!everywhere.includes(host)) return [host.includes(':') ? `[${host}]` : host];
  const numbers = Object.values(networkInterfaces()).flatMap((cards = []) => cards);
  const reachable = numbers.find(({ family, internal }) => family === 'IPv4' && !internal);
  return [hostname(), ...(reachable ? [reachable.address] : [])];
}
