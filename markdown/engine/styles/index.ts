export const ContainerStyle = (_useColors = true): string => '';
export const QuenloStyle = (
  _textAlignJustify = false,
  _useColors = true,
  _maxWidth = '',
  _scaleEquation = true,
  _keepLastChildMargin = false,
): string => '';
export const PreviewStyle = '';
export const resetBodyStyles = '';
export const TocStyle = (_containerId = 'toc'): string => '';
export const codeStyles = '';
export const tabularStyles = (_useColors = true): string => '';
export const listsStyles = '';
export const menuStyle = (): string => '';
export const clipboardCopyStyles = (): string => '';
export const getMaxWidthStyle = (_maxWidth = '', _hideScrollbars = false): string => '';
export const fontsStyles = '';
