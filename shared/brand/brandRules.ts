import type { BrandRow } from '~/packages/core/brand/brandRegistry'
import { brandThemeVariables, hexToHslTriplet, readableOn, strictHslTriplet } from '~/packages/core/brand/brandTheme'

function rule(selector: string, primary: string, isDark: boolean): string {
  const variables = brandThemeVariables({ auto_accessibility: true, colors: { primary } }, isDark)
  const lines = Object.entries(variables).map(([name, value]) => `${name}:${value}`)
  return lines.length > 0 ? `${selector}{${lines.join(';')}}` : ''
}

/** Styles by which a page wears the colour of a workspace. What frames it is dark in both themes. */
export const brandRules = (primary: string): string =>
  rule('html:root', primary, false) + rule('html.dark,html .on-ink', primary, true)

/** The same for a part of a page alone, whose frame keeps its own colour. */
export const partRules = (part: string, primary: string): string =>
  rule(`html ${part}`, primary, false) + rule(`html.dark ${part}`, primary, true)

type RegisteredBrand = Pick<BrandRow, 'css_class' | 'accent_color' | 'is_system'>

/** The class under which a page wears a registered brand. Names and colours that are none could write rules of their own. */
export function brandClassOf({ css_class, accent_color, is_system }: RegisteredBrand): string | undefined {
  const isGood = !is_system && strictHslTriplet(accent_color) !== null && /^brand-[a-z\d-]+$/.test(css_class ?? '')
  return isGood ? css_class! : undefined
}

/** One rule for each brand that has a class and a colour. */
export function brandRegistryRules(brands: RegisteredBrand[]): string {
  const rules = brands.flatMap((brand) => {
    const [name, color] = [brandClassOf(brand), strictHslTriplet(brand.accent_color)]
    if (!name || !color) return []
    const text = hexToHslTriplet(readableOn(`#${brand.accent_color!.trim().replace(/^#\s*/, '')}`))
    return `.${name} { --primary: ${color}; --ring: ${color}; --primary-foreground: ${text}; }`
  })
  return rules.join('\n\n')
}
