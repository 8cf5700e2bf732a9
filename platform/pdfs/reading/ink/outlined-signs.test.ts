import { fileURLToPath } from 'node:url';
import { expect, test } from 'vitest';
import { fits } from '../../../formulas/fits';
import { openPdf } from '../../open-pdf';
import { readPages } from '../read-pages';

test('formulas that a browser has printed as drawings are read like all others', async () => {
  // This file is the note beside it, exported as PDF with the look of its page.
  const pdf = await openPdf(fileURLToPath(new URL('../../testing/drawn-formulas.pdf', import.meta.url)));
  const formulas = { inline: ['$', '$'], display: ['$$', '$$'], tags: true, typesets: fits } as const;
  let text = '';
  for await (const { lines } of readPages(pdf, { pages: [1], formulas, sections: 'preserve', picture: () => '' }))
    text += lines.map((line) => line.text).join('');
  await pdf.destroy();
  expect(text).toBe(
    String.raw`

The state $\psi$ evolves under $H=\frac{p^{2}}{2m}+V(x)$, see below. For all $x\in\mathbb{R}$ and each $\boldsymbol{\alpha}$ we have $\sin\theta\leq1$, $\hat{y}\neq\bar{x}$ and $\mathcal{L}(x)=x^{-1}$.

$$\int_{0}^{\infty}e^{-x^{2}}\,dx=\frac{\sqrt{\pi}}{2}\tag{1}$$

- an item with $a$

- $b$ begins this one

$$\begin{Bmatrix}a \\ b \\ c \\ d \\ e\end{Bmatrix}$$

$$\sqrt{\frac{\frac{a}{b}+1}{\frac{c}{d}+2}}=\oint_{C}\overline{z+w}dz+\widehat{abc}+\underbrace{a+b}_{n}$$

\begin{tabular}{|l|l|}
\hline
**Name** & **Sign** \\
\hline
Energy & $E$ \\
\hline
Momentum & $p_{x}$ \\
\hline
\end{tabular}`,
  );
});
