import { expect, test } from 'vitest';
import { validateMathMLShallow } from './check';

const nested = (depth: number) => `<math>${'<mrow>'.repeat(depth - 1)}${'</mrow>'.repeat(depth - 1)}</math>`;
const many = (count: number) => `<math>${'<mi/>'.repeat(count - 1)}</math>`;

test.each`
  text                                                          | reason
  ${'a <math><mi>x</mi></math> <b'}                             | ${undefined}
  ${'<math xmlns="http://www.w3.org/1998/Math/MathML"></math>'} | ${undefined}
  ${'<math><annotation-xml><b>x</b></annotation-xml></math>'}   | ${undefined}
  ${nested(80)}                                                 | ${undefined}
  ${nested(81)}                                                 | ${'too_deep'}
  ${many(50_000)}                                               | ${undefined}
  ${many(50_001)}                                               | ${'too_many_nodes'}
  ${'x'.repeat(1_000_001)}                                      | ${'too_large'}
  ${''}                                                         | ${'empty'}
  ${'<m:math></m:math>'}                                        | ${'no_math'}
  ${'<math><mi>x</mi>'}                                         | ${'unclosed_math'}
  ${'<math><!-- </math>'}                                       | ${'unclosed_comment'}
  ${'<math><![CDATA[ </math>'}                                  | ${'unclosed_cdata'}
  ${'<math><? </math>'}                                         | ${'unclosed_pi'}
  ${'<math><!doctype></math>'}                                  | ${'doctype'}
  ${'<math><SCRIPT></math>'}                                    | ${'script'}
  ${'<math><mi href="JavaScript:f()">x</mi></math>'}            | ${'js_uri'}
  ${'<math><mi onclick="f()">x</mi></math>'}                    | ${'event_attr'}
  ${'<math><mtext>x one = 1</mtext></math>'}                    | ${'event_attr'}
  ${'<math xmlns="x"></math>'}                                  | ${'bad_xmlns x'}
  ${'<math><b>x</b></math>'}                                    | ${'unknown_tag b'}
  ${'<math><mi>x</mo></math>'}                                  | ${'mismatch mi!=mo'}
  ${'<math:mi>x</math:mi></math>'}                              | ${'root_not_math'}
  ${'<math>x</math>'}                                           | ${'text_outside_text_container'}
  ${'<math><mrow><math></math>'}                                | ${'unclosed_tags'}
`('$reason: $text', ({ text, reason }) => {
  const result = validateMathMLShallow(text);
  expect(result.ok ? undefined : [result.reason, result.extra].filter(Boolean).join(' ')).toBe(reason);
});
