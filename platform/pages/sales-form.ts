import type { FastifyInstance } from 'fastify';
import { html } from './html';

/**
 * The page with the form of an outside service that reaches the sales team: `SALES_FORM` is the form's address there, and
 * `SALES_FORM_SCRIPT` that of the script which draws it. Without one the address is that of a whole page. Neither is ours: the
 * policy gives them an origin of their own, in a frame as in a tab, where there are no cookies and nothing of this site can be
 * read.
 */
export function salesForm(http: FastifyInstance) {
  http.get('/sales-form', (_request, reply) => {
    const { SALES_FORM: form, SALES_FORM_SCRIPT: script } = process.env;
    if (!form) return reply.code(204).send();
    const content = script
      ? html`<div class="sales-form" data-form="${form}"></div>
<script src="${script}" defer></script>`
      : html`<style>body { margin: 0 } iframe { display: block; width: 100%; height: 100vh; border: 0 }</style>
<iframe src="${form}" title="Contact Sales"></iframe>`;
    return reply
      .headers({
        'Cache-Control': 'no-store',
        'Content-Security-Policy': "sandbox allow-scripts allow-forms allow-popups; frame-ancestors 'self'",
        'Referrer-Policy': 'no-referrer',
      })
      .type('text/html; charset=utf-8')
      .send(
        `<!doctype html>${
          html`<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>Contact Sales</title>
${content}
</html>`.text
        }`,
      );
  });
}
