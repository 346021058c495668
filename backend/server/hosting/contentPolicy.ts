import { createHash } from 'node:crypto'

/** The one host besides our own whose style sheets are taken: that of the web font service, if one is set. */
function fontHost(address = process.env.VITE_FONT_ADDRESS): string {
  const { protocol, origin } = URL.parse(address ?? '') ?? {}
  return protocol === 'https:' ? ` ${origin}` : ''
}

/** Google's own dialog for choosing files comes from there, and only where a key for it is set. */
const pickerHost = () => (process.env.GOOGLE_PICKER_KEY ? ' https://apis.google.com' : '')

/**
 * Pictures, films, fonts and data may come from anywhere; scripts only from the build, and none is made out of text. `ownPath`
 * says how the policy names a path of the build. Forms go to our own pages, but for those of the sign-in, which hand people
 * over to other applications.
 */
export function contentPolicy(
  document: string,
  ownPath: (path: string) => string,
  { embedders = [], handsOver = false }: { embedders?: string[]; handsOver?: boolean } = {},
): string {
  const scripts = [...document.matchAll(/<script(?: type="module")?>([\s\S]*?)<\/script>/g)].map(
    ([, script = '']) => `'sha256-${createHash('sha256').update(script).digest('base64')}'`,
  )
  return [
    `default-src 'self'`,
    `script-src ${ownPath('/assets/')} 'wasm-unsafe-eval' ${scripts.join(' ')}${pickerHost()}`,
    `style-src 'self' 'unsafe-inline'${fontHost()}`,
    `img-src * data: blob:`,
    `media-src * data: blob:`,
    `font-src * data: blob:`,
    `connect-src * data: blob:`,
    `worker-src ${[...new Set([ownPath('/assets/'), ownPath('/sw.js')])].join(' ')} blob:`,
    `frame-src * data: blob:`,
    `object-src 'none'`,
    `base-uri 'self'`,
    ...(handsOver ? [] : [`form-action 'self'`]),
    ['frame-ancestors', `'self'`, ...embedders].join(' '),
  ].join('; ')
}
