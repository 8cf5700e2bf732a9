import type { Parser } from './framework';

/** The framework's own link check, with addresses of local files let through. */
export function validateLinkEnableFile(parser: Parser): (address: string) => boolean {
  const validate = parser.validateLink;
  return (address) => validate(address) || /^file:/i.test(address.trim());
}
