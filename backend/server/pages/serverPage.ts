import { directionOf } from '~/packages/core/languages/directionOf'
import { html, type Html } from './html'

/** The look of the application, for the few pages that the server draws itself. */
const styles = `
@font-face { font-family: "Golos Text"; font-weight: 400; src: url("/fonts/golos-text-400.woff2") format("woff2"); }
@font-face { font-family: "Golos Text"; font-weight: 500; src: url("/fonts/golos-text-500.woff2") format("woff2"); }
@font-face { font-family: "Golos Text"; font-weight: 600; src: url("/fonts/golos-text-600.woff2") format("woff2"); }
@font-face { font-family: "Funnel Display"; font-weight: 500 800; src: url("/fonts/funnel-display-700.woff2") format("woff2"); }
:root { color-scheme: light dark; --paper: #f8f8f6; --card: #fff; --text: #121a2b; --soft: #535a6a; --faint: #666c7a;
  --line: #e3e2de; --edge: #c5c3bf; --hover: rgb(18 26 43 / 5%); --primary: #2843dc; --link: #2843dc; --well: #f1f1ee; }
@media (prefers-color-scheme: dark) { :root { --paper: #0e1016; --card: #14171f; --text: #eaecf1; --soft: #a4aab7;
  --faint: #878e9b; --line: #272b34; --edge: #434956; --hover: rgb(234 236 241 / 6%); --primary: #5066e2; --link: #a9b5f7;
  --well: #20242c; } }
* { box-sizing: border-box; margin: 0; }
body { min-height: 100dvh; background: var(--paper); color: var(--text); font: 400 14px/22px "Golos Text", Arial, sans-serif;
  overflow-wrap: anywhere; }
main { max-width: 680px; margin: 0 auto; padding: 32px 16px 64px; }
main.narrow { max-width: 432px; padding-top: max(32px, 12vh); }
h1, h2 { font-family: "Funnel Display", Arial, sans-serif; font-weight: 600; }
h1 { font-size: 26px; line-height: 32px; }
h2 { font-size: 16px; line-height: 24px; }
a { color: var(--link); }
a, button, input, summary { outline-offset: 2px; }
:focus-visible { outline: 2px solid var(--primary); }
time, .faint { color: var(--faint); font-size: 12px; line-height: 16px; }
.soft { color: var(--soft); }
.card { border: 1px solid var(--line); border-radius: 12px; background: var(--card); }
.button { display: inline-flex; align-items: center; justify-content: center; min-height: 40px; padding: 0 16px; border: 0;
  border-radius: 8px; background: var(--primary); color: #fff; font: 500 14px/22px "Golos Text", Arial, sans-serif;
  text-decoration: none; cursor: pointer; }
.button:hover { filter: brightness(1.08); }
input { width: 100%; height: 40px; margin-top: 6px; padding: 0 12px; border: 1px solid var(--edge); border-radius: 8px;
  background: var(--card); color: inherit; font: 400 16px/24px "Golos Text", Arial, sans-serif; }
label { display: block; font-size: 13px; font-weight: 500; }
`

const mark = html`<svg width="32" height="32" viewBox="0 0 32 32" aria-hidden="true">
  <rect width="32" height="32" rx="8" fill="var(--primary)" />
  <path
    d="M9.5 10.5h13l-13 11h13"
    fill="none"
    stroke="#fff"
    stroke-width="3"
    stroke-linecap="round"
    stroke-linejoin="round"
  />
</svg>`

type PageOptions = {
  status?: number
  isNarrow?: boolean
  /** English without one. */
  language?: string
  styles?: string
  script?: string
  /** A script that was built with the application. */ scriptFile?: string
}

/** No other site may read, frame or script this page: what it shows and offers is for the person in front of it. */
export function serverPage(title: string, body: Html, options: PageOptions = {}): Response {
  const nonce = crypto.randomUUID()
  const script = options.script && { markup: `<script nonce="${nonce}">${options.script}</script>` }
  const file = options.scriptFile && { markup: `<script nonce="${nonce}" src="${options.scriptFile}"></script>` }
  const page = html`<!doctype html>
    <html lang="${options.language ?? 'en'}" dir="${directionOf(options.language ?? 'en')}">
      <head>
        <meta charset="utf-8" />
        <meta name="viewport" content="width=device-width, initial-scale=1" />
        <title>${title}</title>
        <link rel="icon" href="/icon.svg" type="image/svg+xml" />
        <style>${{ markup: styles + (options.styles ?? '') }}</style>
      </head>
      <body>
        <main class="${options.isNarrow ? 'narrow' : ''}">${mark}${body}</main>
        ${script} ${file}
      </body>
    </html>`
  return new Response(page.markup, {
    status: options.status,
    headers: {
      'content-type': 'text/html; charset=utf-8',
      'content-security-policy': `default-src 'none'; style-src 'unsafe-inline'; font-src 'self'; img-src 'self' data:; connect-src 'self'; script-src 'nonce-${nonce}'; base-uri 'none'; frame-ancestors 'none'`,
      'cross-origin-resource-policy': 'same-origin',
      'referrer-policy': 'no-referrer',
      'cache-control': 'no-store',
    },
  })
}
