import { createElement } from 'react';
import { QuenloMarkdownModel } from '../model';
import { type RenderOptions, viewDefaults, withDefaults } from '../options';
import { getDisableRuleTypes } from '../rule-switches';

/** Shows one text, rendered anew each time. Unlike the model's own container it shows a table of contents too. */
export function MarkdownRenderView({ text = '', ...props }: RenderOptions & { text?: string }) {
  const { alignMathBlock, display, isCheckFormula, showTimeLog, ...options } = withDefaults<RenderOptions>(viewDefaults, props);
  const disableRules = options.isDisableFancy ? QuenloMarkdownModel.disableFancyArrayDef : (options.disableRules ?? []);
  const htmlTags = options.htmlTags && !getDisableRuleTypes(options.renderOptions).includes('html');
  QuenloMarkdownModel.setOptions(disableRules, isCheckFormula, showTimeLog);
  const html = QuenloMarkdownModel.convertToHTML(text, { ...options, disableRules, htmlTags });
  const style = { justifyContent: alignMathBlock, padding: '10px', overflowY: 'auto', willChange: 'transform' } as const;
  return createElement(
    'div',
    { id: 'preview', style },
    createElement('div', { id: 'container-ruller' }),
    // biome-ignore lint/security/noDangerouslySetInnerHtml: the engine's own output, sanitised by it.
    createElement('div', { id: 'setText', style: { display, justifyContent: 'inherit' }, dangerouslySetInnerHTML: { __html: html } }),
  );
}
