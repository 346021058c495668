import { edgeFunctionHeaders } from '~/packages/db/edgeFunctionHeaders'
import { functionsAddress } from '~/packages/db/backendSettings'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { canonicalFamilyKey, weightFromName } from '~/packages/core/documents/fontNames'
import { documentFonts, fontStylesheet } from '~/packages/core/documents/webFonts'
import { injectScopedFontFace, isOwnAddress, loadFontStylesheet } from './fontLoading'
import { getFontRegistry, inferDescriptor } from './FontRegistry'

export type FontSearchResult = {
  id: string
  font_family: string
  family_canonical: string
  font_weight: string
  font_style: string
  format: string
  file_size: number
  url: string
  expires_in: number
  subset: boolean
  is_workspace: boolean
}
type Variant = { weight: number | null; style: string | null; url: string; file_size?: number | null }
type Family = { family_name: string; variants: Variant[] }

let workspaceFonts: Family[] = []

/** The uploads of the workspace, once they are known. */
export function setWorkspaceFonts(families: Family[]): void {
  workspaceFonts = families
}

const isItalic = (style: string | null | undefined) => /italic|oblique/i.test(style ?? '')
const formatOf = (url: string) => /\.(woff2|woff|otf|ttf)(?:\?|$)/i.exec(url)?.[1]?.toLowerCase() ?? 'woff2'

/** The form whose weight is closest, among those of the wanted slant if there are any. */
function closest<Font>(fonts: Font[], weight: string, style: string, read: (font: Font) => [number, boolean]) {
  const slanted = fonts.filter((font) => read(font)[1] === isItalic(style))
  const wanted = Number(weightFromName(weight))
  const distance = (font: Font) => Math.abs(read(font)[0] - wanted)
  return (slanted.length ? slanted : fonts).toSorted((one, other) => distance(one) - distance(other))[0]
}

export function findWorkspaceFont(family: string, weight = '400', style = 'normal'): FontSearchResult | null {
  const key = canonicalFamilyKey(family)
  const found = key ? workspaceFonts.find(({ family_name }) => canonicalFamilyKey(family_name) === key) : undefined
  const variant = closest(found?.variants ?? [], weight, style, (one) => [one.weight ?? 400, isItalic(one.style)])
  if (!found || !variant) return null
  return {
    id: `workspace-${found.family_name}-${variant.weight ?? 400}-${variant.style ?? 'normal'}`,
    font_family: found.family_name,
    family_canonical: key,
    font_weight: String(variant.weight ?? 400),
    font_style: isItalic(variant.style) ? 'italic' : 'normal',
    format: formatOf(variant.url),
    file_size: variant.file_size ?? 0,
    url: variant.url,
    expires_in: 0,
    subset: false,
    is_workspace: true,
  }
}

type Wanted = { family: string; weight?: string; style?: string; format?: string }

export async function searchFontsRemote(wanted: Wanted): Promise<{ count: number; fonts: FontSearchResult[] } | null> {
  try {
    const headers = edgeFunctionHeaders(getOmnarSession()?.omnar_access_token)
    const answer = await fetch(`${functionsAddress}/font-search-proxy?${new URLSearchParams(wanted)}`, { headers })
    return answer.ok ? await answer.json() : null
  } catch (error) {
    console.warn('[FontSearchClient] Search failed:', error)
    return null
  }
}

function* facesIn(sheets: Iterable<CSSStyleSheet>): Generator<CSSFontFaceRule> {
  for (const sheet of sheets) {
    try {
      for (const rule of sheet.cssRules) if (rule instanceof CSSFontFaceRule) yield rule
    } catch {
      // The rules of some other sites may not be read.
    }
  }
}

const slantOf = (rule: CSSFontFaceRule) => rule.style.getPropertyValue('font-style') || 'normal'
const bare = (name: string) => name.replace(/["']/g, '').trim().toLowerCase()

/** Lets texts use the faces of a family under another name, too; of a name for one form that form alone. */
function alias(name: string, family: string, target: Document): boolean {
  const { weight, style } = inferDescriptor('', name)
  const isOneForm = weight !== 400 || style !== 'normal'
  const weightsOf = (rule: CSSFontFaceRule) => {
    const [least = 400, most = least] = rule.style.getPropertyValue('font-weight').split(' ').map(Number)
    return [least, most] as const
  }
  const distance = (rule: CSSFontFaceRule) => {
    const [least, most] = weightsOf(rule)
    return Math.max(least - weight, weight - most, 0)
  }
  const all = [...facesIn([...target.styleSheets, ...document.styleSheets])].filter(
    (rule) => bare(rule.style.getPropertyValue('font-family')) === family.toLowerCase(),
  )
  const slanted = all.filter((rule) => isItalic(slantOf(rule)) === isItalic(style))
  const faces = isOneForm && slanted.length ? slanted : all
  const nearest = Math.min(...faces.map(distance))
  const rules = faces
    .filter((rule) => !isOneForm || distance(rule) === nearest)
    .map((rule) => {
      const base = rule.parentStyleSheet?.href ?? document.baseURI
      const source = rule.style
        .getPropertyValue('src')
        .replace(/url\("?([^")]+)"?\)/g, (_all, url: string) => `url("${new URL(url, base).href}")`)
      const range = rule.style.getPropertyValue('unicode-range')
      const forms = isOneForm ? String(weight) : rule.style.getPropertyValue('font-weight')
      return `@font-face{font-family:${JSON.stringify(name)};font-weight:${forms || '400'};font-style:${isOneForm ? 'normal' : slantOf(rule)};font-display:swap;src:${source};${
        range ? `unicode-range:${range};` : ''
      }}`
    })
  const sheet = target.createElement('style')
  sheet.textContent = rules.join('\n')
  target.head.append(sheet)
  return rules.length > 0
}

function register(family: string, weight: string, style: string, found: FontSearchResult): void {
  const registry = getFontRegistry()
  const key = `api-fallback-${family.toLowerCase().replace(/\s+/g, '-')}-${weight}-${style}`
  if (registry.findFont(key)) return
  const { font_family: familyName, url, font_weight, font_style } = found
  const wanted = {
    familyName,
    url,
    weight: Number(weightFromName(font_weight)),
    style: font_style === 'italic' ? ('italic' as const) : ('normal' as const),
  }
  registry.registerWebFont(wanted).then(
    ({ id }) => {
      registry.addAlias(key, id)
      registry.addAlias(family.toLowerCase(), id)
    },
    (error) => console.warn(`[FontSearchClient] Failed to register fallback font "${family}":`, error),
  )
}

/**
 * Finds the typeface that a name means, such as "ABCDEF+GolosText-SemiBold", and shows texts of that name in it: among the
 * uploads of the workspace, then among those that are served to all, then by asking the server. Null where nobody has it.
 */
export async function resolveFallbackFont(
  family: string,
  weight = '400',
  style = 'normal',
  target = document,
): Promise<{ url: string; format: string } | null> {
  const key = canonicalFamilyKey(family)
  if (!key) return null
  let found = findWorkspaceFont(family, weight, style)
  const served = found ? undefined : documentFonts.find((name) => canonicalFamilyKey(name) === key)
  if (served) {
    const url = fontStylesheet(served)
    await loadFontStylesheet(url, target)
    return alias(family, served, target) ? { url, format: 'css' } : null
  }
  if (!found) {
    const answer = await searchFontsRemote({ family })
    if (!answer?.count) {
      console.warn(`[FontSearchClient] No API results for fallback "${family}"`)
      return null
    }
    const files = answer.fonts.filter(({ format, url }) => format !== 'css' && isOwnAddress(url))
    found = closest(files, weight, style, (one) => [Number(one.font_weight), isItalic(one.font_style)]) ?? null
    if (!found) {
      console.warn(`[FontSearchClient] No suitable API match for fallback "${family}" w=${weight} s=${style}`)
      return null
    }
  }
  const { url, format, font_weight, font_style } = found
  injectScopedFontFace({ family, url, weight: font_weight, style: font_style, target })
  register(family, weight, style, found)
  return { url, format }
}
