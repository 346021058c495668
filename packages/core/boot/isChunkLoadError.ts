const signs = [
  'failed to fetch',
  'dynamically imported module',
  'importing a module script failed',
  'load module script',
  'loading chunk',
  'loading css chunk',
  'unable to preload css',
]

/** Whether a part of the application could not be fetched, in the words of the various browsers. */
export function isChunkLoadError(value: unknown): boolean {
  if (value instanceof Error) {
    const message = value.message.toLowerCase()
    return signs.some((sign) => message.includes(sign))
  }
  return typeof value === 'object' && value !== null && Object.keys(value).length === 0
}
