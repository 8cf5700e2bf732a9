import { LanguageDescription } from '@codemirror/language';
import { EditorState, type Extension, Facet, StateEffect } from '@codemirror/state';
import { grammar, lineMode, loadCss, loadHtml, loadPython, loadScriptLanguage, loadSqlDialect, loadXml } from './loaders';

const loadCpp = grammar(
  async () => (await import('@codemirror/lang-cpp')).cppLanguage,
  'DeclarationList CompoundStatement EnumeratorList FieldDeclarationList InitializerList BlockComment',
);
const loadJava = grammar(
  async () => (await import('@codemirror/lang-java')).javaLanguage,
  'Block SwitchBlock ClassBody ElementValueArrayInitializer ModuleBody EnumBody ConstructorBody InterfaceBody ArrayInitializer BlockComment',
);
const loadPhp = grammar(
  async () => (await import('@codemirror/lang-php')).phpLanguage,
  'Block EnumBody DeclarationList SwitchBody ArrayExpression ValueList ColonBlock BlockComment',
  { top: 'Template' },
);
const loadRust = grammar(
  async () => (await import('@codemirror/lang-rust')).rustLanguage,
  ({ name }) => /Block$|edTokens$|List$|^BlockComment$/.test(name),
);
const cLike = () => import('@codemirror/legacy-modes/mode/clike');
const styleSheets = () => import('@codemirror/legacy-modes/mode/css');
const loadLatex = lineMode(async () => (await import('@codemirror/legacy-modes/mode/stex')).stex);

type Row = [name: string, aliases: string, extensions: string, load: LanguageDescription['load'], filename?: RegExp];

const rows: Row[] = [
  ['html', '', '', () => loadHtml()],
  ['python', '', '', loadPython],
  ['css', '', '', loadCss],
  ['javascript', 'js javascript', '', () => loadScriptLanguage()],
  ['typescript', 'ts typescript', '', () => loadScriptLanguage({ typescript: true })],
  ['jsx', '', '', () => loadScriptLanguage({ jsx: true })],
  ['tsx', '', '', () => loadScriptLanguage({ jsx: true, typescript: true })],
  ['C', '', 'c h ino', loadCpp],
  ['C++', 'cpp', 'cpp c++ cc cxx hpp h++ hh hxx', loadCpp],
  ['Java', '', 'java', loadJava],
  ['JSON', 'json5', 'json map', grammar(async () => (await import('@codemirror/lang-json')).jsonLanguage, 'Object Array')],
  ['PHP', '', 'php php3 php4 php5 php7 phtml', loadPhp],
  ['Rust', 'rs', 'rs', loadRust],
  ['WebAssembly', 'wat wast', 'wat wast', grammar(async () => (await import('@codemirror/lang-wast')).wastLanguage, 'App BlockComment')],
  ['XML', 'rss wsdl xsd', 'xml xsl xsd svg', loadXml],
  ['CQL', 'cassandra', 'cql', () => loadSqlDialect('Cassandra')],
  ['MariaDB SQL', '', '', () => loadSqlDialect('MariaSQL')],
  ['MS SQL', '', '', () => loadSqlDialect('MSSQL')],
  ['MySQL', '', '', () => loadSqlDialect('MySQL')],
  ['PLSQL', '', 'pls', () => loadSqlDialect('PLSQL')],
  ['PostgreSQL', '', '', () => loadSqlDialect('PostgreSQL')],
  ['SQL', '', 'sql', () => loadSqlDialect('StandardSQL')],
  ['SQLite', '', '', () => loadSqlDialect('SQLite')],
  ['Go', '', 'go', lineMode(async () => (await import('@codemirror/legacy-modes/mode/go')).go)],
  ['C#', 'csharp cs', 'cs', lineMode(async () => (await cLike()).csharp)],
  ['Closure Stylesheets (GSS)', '', 'gss', lineMode(async () => (await styleSheets()).gss)],
  ['Kotlin', '', 'kt', lineMode(async () => (await cLike()).kotlin)],
  ['LESS', '', 'less', lineMode(async () => (await styleSheets()).less)],
  ['Objective-C', 'objective-c objc', 'm', lineMode(async () => (await cLike()).objectiveC)],
  ['Objective-C++', 'objective-c++ objc++', 'mm', lineMode(async () => (await cLike()).objectiveCpp)],
  ['Ruby', 'jruby macruby rake rb rbx', 'rb', lineMode(async () => (await import('@codemirror/legacy-modes/mode/ruby')).ruby)],
  ['Scala', '', 'scala', lineMode(async () => (await cLike()).scala)],
  ['SCSS', '', 'scss', lineMode(async () => (await styleSheets()).sCSS)],
  ['Shell', 'bash sh zsh', 'sh ksh bash', lineMode(async () => (await import('@codemirror/legacy-modes/mode/shell')).shell), /^PKGBUILD$/],
  ['Squirrel', '', 'nut', lineMode(async () => (await cLike()).squirrel)],
  ['sTeX', '', '', loadLatex],
  ['LaTeX', 'tex', 'text ltx tex', loadLatex],
  ['YAML', 'yml', 'yaml yml', lineMode(async () => (await import('@codemirror/legacy-modes/mode/yaml')).yaml)],
];
const words = (text: string) => text.split(' ').filter(Boolean);

/** The languages that a code block may name. */
export const codeBlockLanguages = rows.map(([name, aliases, extensions, load, filename]) =>
  LanguageDescription.of({ name, alias: words(aliases), extensions: words(extensions), load, filename }),
);
/** HTML between the text of a note, whose tags need not close within their paragraph. */
export const htmlTags = LanguageDescription.of({ name: 'html-tags', load: () => loadHtml(false) });

const all = [...codeBlockLanguages, htmlTags];
const installed = Facet.define<LanguageDescription>();

/** Gives an editor the completion of each language that has come. */
export const codeCompletion: Extension = EditorState.transactionExtender.of(({ startState }) => {
  const known = startState.facet(installed);
  const added = all.filter((language) => language.support && !known.includes(language));
  if (!added.length) return null;
  return { effects: StateEffect.appendConfig.of(added.map((language) => [installed.of(language), language.support?.support ?? []])) };
});
