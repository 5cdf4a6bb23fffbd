/*
 * Serves the terms and the privacy policy as static HTML. Both pages are built once, when the
 * module loads, and each request gets the same finished string.
 */
import type { FastifyInstance } from 'fastify';

/**
 * Puts the title and the texts in as they are, without escaping: they must already be valid HTML.
 */
const page = (title: string, texts: readonly string[]) => `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${title}</title>
<style>
  body { margin: 0 auto; padding: 32px 24px; max-width: 560px; background: #0d0d0d; color: #aaa; font: 16px/1.5 system-ui, sans-serif; }
  h1 { margin: 0 0 16px; color: #f0f0f0; font-size: 28px; line-height: 1.2; }
</style>
<h1>${title}</h1>
${texts.map((text) => `<p>${text}</p>`).join('\n')}
</html>
`;

const DEMO = 'This is the demo of Kavel, on your own computer. The real service has a page of its own here.';

const PAGES = {
  '/terms': page('Terms', [DEMO, 'Use the demo as you like. Nothing in it is promised to last.']),
  '/privacy': page('Privacy Policy', [
    DEMO,
    'What you enter, record and upload stays in the data folder of the local service. Delete that folder, and all of it is gone.',
  ]),
};

/** What somebody agrees to when they sign up. These stand for the pages of Kavel's own web site. */
export function serveLegalPages(app: FastifyInstance): void {
  for (const [path, content] of Object.entries(PAGES)) {
    // The policy forbids the page to load anything. Inline styles are the exception, because the
    // template's own style block needs them; `frame-ancestors` is named because `default-src`
    // doesn't cover it.
    app.get(path, (_, reply) =>
      reply
        .type('text/html; charset=utf-8')
        .header('content-security-policy', "default-src 'none'; style-src 'unsafe-inline'; frame-ancestors 'none'")
        .send(content),
    );
  }
}
