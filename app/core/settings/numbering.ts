export const SECTION_NUMBERING_OPTIONS = ['auto_number_sections', 'remove_section_numbering', 'preserve_section_numbering'] as const;
export type SectionNumbering = (typeof SECTION_NUMBERING_OPTIONS)[number];

export enum EquationNumbering {
  remove_equation_numbering = 'remove_equation_numbering',
  preserve_equation_numbering = 'preserve_equation_numbering',
}
export const EQUATION_NUMBERING_OPTIONS = [EquationNumbering.preserve_equation_numbering, EquationNumbering.remove_equation_numbering];

export const sectionNumberingFlags = (option: string) =>
  Object.fromEntries(SECTION_NUMBERING_OPTIONS.map((name) => [name, name === option])) as Record<SectionNumbering, boolean>;

export const equationNumberingFlags = (option: string) => ({
  include_equation_tags: option === EquationNumbering.preserve_equation_numbering,
});
