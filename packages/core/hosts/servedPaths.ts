/** Below these stand the pages for people outside, which have a document of their own. */
export const visitorPaths = [
  '/p/',
  '/meet/',
  '/watch/',
  '/order/',
  '/book/',
  '/queue/',
  '/form/',
  '/brand/portals/shop/',
]

/** What the backend answers; everything else belongs to the page. */
export const backendPaths = [
  '/rest/v1',
  '/auth/v1',
  '/storage/v1',
  '/functions/v1',
  '/realtime/v1',
  '/v1/',
  '/outbox',
  '/phones',
  '/sites/',
  '/.well-known/oauth-',
]
