type Rule = [isBroken: (name: string) => boolean, key: string];

/** In the order in which they are told. */
const rules: Rule[] = [
  [(name) => name.includes('\0'), 'filename_null_bytes_error'],
  [(name) => !name, 'filename_empty_error'],
  [(name) => name.includes('..') || /^[\\/]/.test(name), 'filename_directory_traversal_error'],
  [(name) => /[\\/:*?"<>|]/.test(name), 'filename_invalid_characters_error'],
  [(name) => /[^ -~]/.test(name), 'filename_control_characters_error'],
  [(name) => name.length > 255, 'filename_max_length_error'],
  [(name) => name === '.', 'filename_dot_error'],
  [(name) => /[. ]$/.test(name), 'filename_period_space_end_error'],
];

/** The key of the text that says why a file can't have this name; "" when it can. */
export const fileNameFault = (name: string): string => rules.find(([isBroken]) => isBroken(name))?.[1] ?? '';
