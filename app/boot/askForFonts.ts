const text = 'golos-text-400'
const headings = 'funnel-display-700'
const otherWeights = ['golos-text-500', 'golos-text-600', 'golos-text-700']

function fontsOf(path: string): string[] {
  if (/^\/(p|embed)\//.test(path)) return [text]
  // The editors use more weights of the text font than other pages.
  return [text, headings, ...(/^\/create\/(?!projects)/.test(path) ? otherWeights : [])]
}

/** Fonts come after the first scripts, which have nothing to write before they have run. */
export function askForFonts(): void {
  addEventListener('DOMContentLoaded', () => {
    for (const name of fontsOf(location.pathname)) {
      const link = document.createElement('link')
      Object.assign(link, { rel: 'preload', as: 'font', type: 'font/woff2', crossOrigin: 'anonymous' })
      link.href = `/fonts/${name}.woff2`
      document.head.append(link)
    }
  })
}
