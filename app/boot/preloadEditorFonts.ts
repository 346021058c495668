/** The editors use more weights of the text font than other pages. */
export function preloadEditorFonts(): void {
  if (!location.pathname.startsWith('/create')) return
  for (const weight of [500, 600, 700]) {
    const link = document.createElement('link')
    Object.assign(link, { rel: 'preload', as: 'font', type: 'font/woff2', crossOrigin: 'anonymous' })
    link.href = `/fonts/golos-text-${weight}.woff2`
    document.head.append(link)
  }
}
