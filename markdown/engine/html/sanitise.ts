export interface SanitizeOptions {
  skipCloseTag?: boolean;
  enableFileLinks?: boolean;
  nofollow?: boolean;
  disallowedTagsMode?: string;
  [option: string]: unknown;
}

export const generateAllowedTagsAndAttrs = () => ({ allowedTags: [] as string[], allowedAttributes: {} as Record<string, string[]> });
// Nothing passes until the allow-lists are here.
export const sanitize = (_html: string, _options: SanitizeOptions = {}): string => '';
