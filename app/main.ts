// A small script of its own, since a thread starts only when the page has a moment of rest, and reading the application
// is one long piece of work: the engine, the fonts and the texts are on their way before that.
import './root/render-worker';
import './kit/theme/fonts';
import 'locales/first-table';

import('./root/page');
