const named = (names: string[]) => new RegExp(`(^|;)\\s*(${names.join('|')})\\s*:[^;]*`, 'gi')

/** Takes declarations out of every style attribute. One that is left empty goes, too. */
function withoutDeclarations(html: string, names: string[]): string {
  return html.replace(/\sstyle=(["'])(.*?)\1/gis, (_, quote: string, style: string) => {
    const kept = style.replace(named(names), '$1').replace(/^[\s;]+|(;\s*)+(?=;)|[\s;]+$/g, '')
    return kept.trim() ? ` style=${quote}${kept}${quote}` : ''
  })
}

/** As a mail program shows it that knows no rounded corners, no backgrounds of pictures and no small screens. */
export function stripAdvancedEmailCss(html: string): string {
  const plain = withoutDeclarations(html, [
    'border-radius',
    'max-width',
    'background-image',
    'background-size',
    'background-position',
  ])
  return plain.replace(/<style[^>]*>([\s\S]*?)<\/style>/gi, (_, css: string) => {
    const kept = css.replace(/@media[^{]*\{(?:[^{}]*\{[^{}]*\})*[^{}]*\}/gi, '').trim()
    return kept ? `<style>${kept}</style>` : ''
  })
}

/** As the simplest ones show it, which read no style sheets and put nothing in a place of its own. */
export function stripStyleBlocksAndPositioning(html: string): string {
  const plain = html
    .replace(/<style[^>]*>[\s\S]*?<\/style>/gi, '')
    .replace(/<body([^>]*)>/i, (whole, attributes: string) => {
      if (!/\sstyle=/i.test(attributes)) return `<body${attributes} style="margin:0;">`
      return withoutDeclarations(whole, ['margin', 'margin-\\w+'])
    })
  return withoutDeclarations(plain, ['position', 'top', 'left', 'right', 'bottom', 'z-index'])
}
