import { signsToLearn } from './sign-list';

const words = String.raw`\\(?:begin|end|text|textrm|mbox|hbox|mathrm|operatorname\*?|mathbb|mathcal|mathbf|mathfrak|mathscr|boldsymbol|bm|mathsf|mathds)\s*(?:\{[^{}]*\}(?:\{[clr|]*\})?|\w)`;
const tokens = new RegExp(String.raw`${words}|\\[a-zA-Z]+\s?|\\.|.`, 'g');

const letters = [...'abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ'];
const greek =
  String.raw`\alpha \beta \gamma \delta \epsilon \varepsilon \zeta \eta \theta \vartheta \kappa \lambda \mu \nu \xi \pi \rho \varrho \sigma \tau \phi \varphi \chi \psi \omega \Gamma \Delta \Theta \Lambda \Xi \Pi \Sigma \Phi \Psi \Omega \partial \nabla \ell \hbar`.split(
    ' ',
  );
const relations =
  String.raw`= = = < > \le \ge \ne \approx \equiv \sim \simeq \cong \propto \in \subset \subseteq \to \Rightarrow \mapsto \ll \gg`.split(
    ' ',
  );
const binaries = String.raw`+ - - \pm \times \cdot \otimes \oplus \cup \cap \wedge \circ *`.split(' ');
const accents = String.raw`\hat \hat \bar \bar \tilde \tilde \vec \dot \ddot \overline \widetilde \widehat`.split(' ');
const kinds = String.raw`\mathbf \boldsymbol \mathcal \mathbb \mathrm \mathrm`.split(' ');
const ends = String.raw`= = + - ,\quad ,\qquad ;\quad \,, \equiv \to \cdot`.split(' ');
const all = signsToLearn.map(({ tex }) => tex).filter((tex) => !/^\\(sqrt|hat|over|under|prime|[ij]math)|^[-.]$/.test(tex));

/** The same formula with other letters, signs, accents and scripts: documents have few of the rare ones. */
export function varied(formula: string, random: () => number): string {
  const one = <T>(list: readonly T[]) => list[Math.floor(random() * list.length)];
  const boldness = random() < 0.3 ? 0.4 : 0.06;
  const change = random() * 0.6;
  function letter(was: string): string {
    const sign = random() < change ? (random() < 0.5 ? one(letters) : `${one(greek)} `) : was;
    const chance = random();
    if (chance < 0.07) return `{${one(accents)}{${sign}}}`;
    if (chance < 0.07 + boldness && /^[a-zA-Z]$/.test(sign)) {
      const kind = one(kinds);
      return `{${kind}{${/cal|bb/.test(kind) ? sign.toUpperCase() : sign}}}`;
    }
    return sign;
  }
  const parts = (formula.match(tokens) ?? []).map((token) => {
    if (/^[a-zA-Z]$/.test(token)) return letter(token);
    if (/^\d$/.test(token) && random() < change) return one([...'0123456789']);
    if (token === '=' && random() < 0.25) return `${one(relations)} `;
    if (/^[+-]$/.test(token) && random() < 0.3) return `${one(binaries)} `;
    return token;
  });
  return parts.join('');
}

/** Rare signs, and formulas that go on with another one. */
export function phrase(formulas: readonly string[], random: () => number): string {
  const one = <T>(list: readonly T[]) => list[Math.floor(random() * list.length)];
  if (random() < 0.1) return Array.from({ length: 3 + Math.floor(random() * 9) }, () => one(all)).join(' ');
  const longer = () => {
    const [a, b] = [one(formulas), one(formulas)];
    return a.length > b.length ? a : b;
  };
  let whole = varied(longer(), random);
  // People rather take a picture of a long formula than of a short one.
  while (random() < 0.6 && whole.length < 300 && !/\\begin/.test(whole)) {
    const next = varied(longer(), random);
    if (!/\\begin\{aligned/.test(next)) whole += ` ${one(ends)} ${next}`;
  }
  return whole;
}
