const day = 86_400
const keptFor = (seconds: number) => `public, max-age=${seconds}`

/** What browsers are told with a file. A later line speaks for fewer paths, and adds to those before. */
export const headersByPath: [path: string, headers: Record<string, string>][] = [
  [
    '/*',
    {
      'Strict-Transport-Security': `max-age=${365 * day}`,
      // Windows of sign-in and payment have to answer.
      'Cross-Origin-Opener-Policy': 'same-origin-allow-popups',
      'X-Content-Type-Options': 'nosniff',
      'Referrer-Policy': 'strict-origin-when-cross-origin',
      'Permissions-Policy': 'geolocation=(self), interest-cohort=()',
    },
  ],
  // Comes back from another site in a small window, which could not speak to the one that opened it otherwise.
  ['/integrations/*', { 'Cross-Origin-Opener-Policy': 'unsafe-none' }],
  ['/chat/oauth-callback', { 'Cross-Origin-Opener-Policy': 'unsafe-none' }],
  ['/assets/*', { 'Cache-Control': `${keptFor(365 * day)}, immutable` }],
  // Their addresses name the release.
  ['/locales/*', { 'Cache-Control': `${keptFor(365 * day)}, immutable` }],
  // Websites and mails show them at hosts of their own, too.
  ['/fonts/*', { 'Cache-Control': keptFor(7 * day), 'Access-Control-Allow-Origin': '*' }],
  ['/images/*', { 'Cache-Control': keptFor(7 * day) }],
  // These stand at fixed addresses on the sites of customers.
  ['/form-embed.js', { 'Cache-Control': `${keptFor(300)}, must-revalidate` }],
  ['/chat-widget.js', { 'Cache-Control': `${keptFor(300)}, must-revalidate` }],
  ['/native-guard.js', { 'Cache-Control': 'no-cache' }],
  ['/sw.js', { 'Cache-Control': 'no-cache' }],
  ['/sw-kill.json', { 'Cache-Control': 'no-store' }],
]

const isFor = (path: string, pattern: string) =>
  pattern.endsWith('*') ? path.startsWith(pattern.slice(0, -1)) : path === pattern

export const headersOf = (path: string): Record<string, string> =>
  Object.assign({}, ...headersByPath.filter(([pattern]) => isFor(path, pattern)).map(([, headers]) => headers))
