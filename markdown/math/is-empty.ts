/** Without a list of the record's names, which would be made for each of the many nodes of a formula. */
export function isEmpty(record: object): boolean {
  for (const _name in record) return false;
  return true;
}
