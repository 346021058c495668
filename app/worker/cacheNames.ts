/** Named after the release, so that each brings its own caches. */
const BUILD_ID: string = import.meta.env.BUILD_ID

/** The page document, one for all addresses. */
export const SHELL_CACHE = `zorvex-shell-${BUILD_ID}`
/** Files whose names change with their content. */
export const ASSET_CACHE = `zorvex-assets-${BUILD_ID}`
/** Files with lasting names. */
export const STATIC_CACHE = `zorvex-static-${BUILD_ID}`

export const CACHE_NAMES = new Set([SHELL_CACHE, ASSET_CACHE, STATIC_CACHE])

export const STATIC_PATHS = new Set([
  '/favicon.svg',
  '/favicon.png',
  '/apple-touch-icon.png',
  '/manifest.json',
  '/icons/icon-192.png',
  '/icons/icon-512.png',
  '/icons/apple-touch-icon.png',
])

/** Always answered with the document of the application. The bare address may be the website. */
export const shellAddress = '/home'
