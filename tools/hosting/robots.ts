const ownPages = [
  '/growth/',
  '/grow/',
  '/ops/',
  '/intelligence/',
  '/retail/',
  '/gateway/',
  '/brand/',
  '/essentials/',
  '/chat/',
  '/home',
  '/settings/',
  '/customers/',
]

/** They read for answers of their own, and have no business at the doors either. */
const readers = [
  'GPTBot',
  'OAI-SearchBot',
  'ChatGPT-User',
  'ClaudeBot',
  'Claude-Web',
  'anthropic-ai',
  'Claude-SearchBot',
  'PerplexityBot',
  'Perplexity-User',
  'Google-Extended',
  'Applebot-Extended',
  'CCBot',
  'Amazonbot',
  'Bytespider',
  'Meta-ExternalAgent',
  'Meta-ExternalFetcher',
  'cohere-ai',
  'Diffbot',
]

const group = (agents: string[], allowed: string, disallowed: string[]) =>
  [
    ...agents.map((agent) => `User-agent: ${agent}`),
    `Allow: ${allowed}`,
    ...disallowed.map((path) => `Disallow: ${path}`),
  ].join('\n')

export const crawlerRules = (domain: string): string =>
  [
    group(['*'], '/sitemaps/', ownPages),
    group(readers, '/', ['/auth/', '/create/', ...ownPages]),
    `Sitemap: https://${domain}/sitemap.xml\n`,
  ].join('\n\n')
