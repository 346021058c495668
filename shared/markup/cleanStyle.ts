const address = /url\(\s*(['"]?)(.*?)\1\s*\)/gi
const isInside = (target: string) => /^(#|data:image\/(?!svg))/i.test(target.trim())

/** Styles without anything that would be fetched from elsewhere: it would tell others who looks, and when. */
export function withoutOutsideAddresses(css: string): string {
  return css
    .replace(/@import[^;]*;?/gi, '')
    .replace(address, (found, _quote, target: string) => (isInside(target) ? found : 'none'))
}

/**
 * Rules of a drawing's own style sheet, which hold only within that drawing. They are written anew by the browser's
 * parser, so that nothing in them can close the block around them.
 */
export function scopedRules(css: string): string {
  const sheet = new CSSStyleSheet()
  sheet.replaceSync(css)
  const rules = Array.from(sheet.cssRules).filter((rule) => rule instanceof CSSStyleRule)
  return rules.length ? `@scope {${rules.map((rule) => withoutOutsideAddresses(rule.cssText)).join('\n')}}` : ''
}
