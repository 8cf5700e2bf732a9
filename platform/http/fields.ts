import { Refusal, type RefusalId } from './refusals';

type Fields = Record<string, unknown>;

/** The fields of a JSON body. Absent and null are the same; a body that is no object has none. */
export const fieldsOf = (body: unknown): Fields => (typeof body === 'object' && body !== null ? (body as Fields) : {});

function field<Type>(kind: string) {
  return (body: unknown, name: string): Type | undefined => {
    const value = fieldsOf(body)[name] ?? undefined;
    if (value !== undefined && typeof value !== kind) throw new Refusal(400, 'invalid_json_field_type');
    return value as Type | undefined;
  };
}
export const textIn = field<string>('string');
export const numberIn = field<number>('number');
export const flagIn = field<boolean>('boolean');

export function neededTextIn(body: unknown, name: string, missing: RefusalId): string {
  const text = textIn(body, name);
  if (text === undefined) throw new Refusal(400, missing);
  return text;
}

/** Two texts, such as the signs around a formula. Anything else counts as `usual`. */
export function pairIn(body: unknown, name: string, usual: readonly [string, string]): readonly [string, string] {
  const pair = fieldsOf(body)[name];
  return Array.isArray(pair) && pair.length === 2 && pair.every((one) => typeof one === 'string') ? (pair as [string, string]) : usual;
}

/** What a body, or a field of a form, holds as JSON. */
export function parsed(json: string): unknown {
  try {
    return JSON.parse(json);
  } catch {
    throw new Refusal(400, 'invalid_json');
  }
}
