import { observer } from 'mobx-react-lite';
import type { ChangeEvent } from 'react';
import { useStores } from '../../core/use-stores';
import { acceptedFiles } from '../coordinator/intake';
import type { UIStore } from '../ui-store';

interface FileInput {
  name: string;
  /** Where the store finds the element when a button asks for files. */
  field: 'noteUploadInput' | 'pdfUploadInput' | 'kivoUploadInput' | 'fileUploadInput' | 'imageUploadInput';
  /** Without it any file can be chosen. */
  accept?: string;
  single?: boolean;
  onChange: (uiStore: UIStore, event: ChangeEvent<HTMLInputElement>) => unknown;
}
const inputs: FileInput[] = [
  {
    name: 'note',
    field: 'noteUploadInput',
    accept: acceptedFiles.text,
    onChange: (ui, { target }) => ui.onNoteUploadInputChanged(target),
  },
  {
    name: 'pdf',
    field: 'pdfUploadInput',
    accept: acceptedFiles.pdf,
    onChange: (ui, { target }) => ui.onPdfUploadInputChanged(target),
  },
  {
    name: 'kivo',
    field: 'kivoUploadInput',
    accept: acceptedFiles.image,
    onChange: (ui, { target }) => void ui.onKivoUploadInputChanged(target),
  },
  {
    name: 'file',
    field: 'fileUploadInput',
    accept: Object.values(acceptedFiles).join(),
    onChange: (ui, { target }) => ui.onFileUploadInputChanged(target),
  },
  { name: 'image', field: 'imageUploadInput', single: true, onChange: (ui, event) => ui.onImageUploadInputChanged(event) },
];

/** The buttons all over the application that take files in click these. */
export const FileInputs = observer(() => {
  const { uiStore } = useStores();
  return inputs.map(({ name, field, accept, single, onChange }) => (
    <input
      key={name}
      ref={(input) => {
        uiStore[field] = input;
      }}
      type="file"
      name={name}
      accept={accept}
      multiple={!single}
      hidden
      onChange={(event) => onChange(uiStore, event)}
    />
  ));
});
