// What formulas must not do to the page that shows them, for the tests.

const mathml = (inside: string) => `<math>${inside}</math>`;
const foreign = '<annotation-xml encoding="text/html"><img src=x onerror=f()><script>f()</script></annotation-xml>';
/** Every road by which a formula could run `f()`. */
export const attacks = [
  ...[
    'javascript:f()',
    'java&#115;cript:f()',
    'java&Tab;script:f()',
    ' javascript:f()',
    'data:text/html,x',
    'vbscript:f()',
    'x&colon;f()',
  ].flatMap((link) => [`$\\href{${link}}{x}$`, mathml(`<mi href="${link}">x</mi>`), mathml(`<mi xlink:href='${link}'>x</mi>`)]),
  '$\\href{https://a" onclick="f()}{x}$',
  '$\\style{color:red" onclick="f()}{x}$',
  '$\\class{a" onclick="f()}{x} \\cssId{a" onclick="f()}{x}$',
  '$\\text{<img src=x onerror=f()>}$',
  '$\\tag{<img src=x onerror=f()>}$',
  '$$\\label{<img src=x onerror=f()>}\\tag{<img src=x onerror=f()>}$$ \\eqref{<img src=x onerror=f()>}',
  '$\\unicode[a" onclick="f()]{x41}$',
  '$\\color{red" onclick="f()}{x} \\icon{star red" onclick="f()}$',
  '$\\nosuch{<img src=x onerror=f()>}$',
  mathml('<mi/onclick="f()">x</mi>'),
  mathml('<mi a="b"onclick="f()">x</mi>'),
  mathml('<mi x/onclick="f()">x</mi>'),
  mathml('<mi &#111;nclick="f()">x</mi>'),
  mathml(`<semantics><mi>x</mi>${foreign}</semantics>`),
  mathml('<mtext>&lt;img src=x onerror=f()&gt;</mtext>'),
  mathml('<mtext><![CDATA[<img src=x onerror=f()>]]></mtext>'),
  mathml('<!-- --><mi title="--&gt;&lt;img src=x onerror=f()&gt;">x</mi>'),
  '<ascii>"<img src=x onerror=f()>"</ascii>',
  '<ascii>class(a" onclick="f())(x) id(a" onclick="f())(x) color(a" onclick="f())(x)</ascii>',
  '\\icon{star red" onclick="f()} \\icon{<img src=x onerror=f()>}',
];
/** What would lie over the page around it. */
export const moves = [
  '$\\style{position:fixed;top:0}{x}$',
  mathml('<mi style="posi/**/tion:fixed;position/**/:fixed">x</mi>'),
  '\\icon{star red;position:fixed}',
];
/** What would load a file from a.test. */
export const loads = [
  '$\\style{background:url(//a.test)}{x}$',
  mathml('<mi style="background:u\\72l(//a.test)">x</mi>'),
  mathml('<mi fill="url(//a.test)" filter="u\\72l(//a.test)">x</mi>'),
  '$\\unicode[a;cursor:url(//a.test)]{x41}$',
  '\\icon{star color=url(//a.test)}',
];
