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
