const paletteAsked = 'zorvex:openCommandPalette'

/** Opens the search over everything, with a first text in its field. */
export function openCommandPalette(query = ''): void {
  window.dispatchEvent(new CustomEvent(paletteAsked, { detail: { query } }))
}

export function onCommandPaletteAsked(listener: (query: string) => void): () => void {
  const hear = (event: Event) => {
    const detail: unknown = event instanceof CustomEvent ? event.detail : undefined
    const query = detail && typeof detail === 'object' && 'query' in detail ? detail.query : ''
    listener(typeof query === 'string' ? query : '')
  }
  window.addEventListener(paletteAsked, hear)
  return () => window.removeEventListener(paletteAsked, hear)
}
