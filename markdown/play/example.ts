/** A tour of the dialect. Emptying the page brings it back. */
export const example = String.raw`\title{A tour of the dialect}

\author{Ada \\ Analytical Engines \and Charles}

\section{Formulas} \label{formulas}

Inline $e^{i\pi} + 1 = 0$, and numbered:

\begin{equation} \label{gauss}
\int_{-\infty}^{\infty} e^{-x^2}\,dx = \sqrt{\pi}
\end{equation}

Equation \eqref{gauss} is by Gauss. Click a formula with the other button to copy it.

\section{Text}

**Bold**, *italic*, ==marked==, H~2~O, \underline{underlined}, :smile: and ${'`'}code${'`'}.

- lists
- links: https://example.org

| Method | Error |
|:-------|------:|
| Euler  | $O(h)$ |
| Runge  | $O(h^4)$ |

+++ A block to unfold
${'```'}python
def fib(n):
    return n if n < 2 else fib(n - 1) + fib(n - 2)
${'```'}
+++

> A quote with a footnote.[^1]

[^1]: The note.

[[toc]]
`;
