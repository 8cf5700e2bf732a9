import { isEnglish, translateVariableKey } from 'locales';
import { startCase } from 'lodash-es';
import { useTranslation } from 'react-i18next';
import { EQUATION_NUMBERING_OPTIONS, SECTION_NUMBERING_OPTIONS } from '../../../core/settings/numbering';
import { Select } from '../../../kit';

/** Headings of columns: English writes each of their words with a capital. */
export function useNumberingTitles() {
  const { t } = useTranslation();
  const title = (key: 'section_numbering' | 'equation_numbering') => {
    const text = t(`uploading_pdf.${key}`);
    return isEnglish() ? startCase(text) : text;
  };
  return { section: title('section_numbering'), equation: title('equation_numbering') };
}

export const sectionLabel = (option: string) => translateVariableKey(`section_numbering_short.${option}`);
export const equationLabel = (option: string) => translateVariableKey(`equation_numbering_short.${option}`);

interface Props<Option extends string> {
  value: Option;
  disabled?: boolean;
  label: string;
  onChange: (option: Option) => void;
}
const choices = <Option extends string>(options: readonly Option[], label: (option: string) => string) =>
  options.map((value) => ({ value, label: label(value) }));

export const SectionNumberingSelect = (props: Props<(typeof SECTION_NUMBERING_OPTIONS)[number]>) => (
  <Select size="large" {...props} options={choices(SECTION_NUMBERING_OPTIONS, sectionLabel)} />
);
export const EquationNumberingSelect = (props: Props<(typeof EQUATION_NUMBERING_OPTIONS)[number]>) => (
  <Select size="large" {...props} options={choices(EQUATION_NUMBERING_OPTIONS, equationLabel)} />
);
