import { scriptFamily } from './scriptFamily'

/** The application's own typefaces, or a web font service that speaks the same form. */
const fontAddress = String(import.meta.env?.VITE_FONT_ADDRESS || '/fonts/documents.css')

/** The typefaces on offer, with the forms in which web font services have them. */
const axesOf: Record<string, string> = {
  Anton: '',
  'Baloo 2': 'wght@600;700',
  'DM Sans': 'opsz,wght@9..40,400;9..40,500;9..40,700',
  Fraunces: 'ital,opsz,wght@0,9..144,500;0,9..144,700;1,9..144,500',
  'Funnel Display': 'wght@500;600;700;800',
  'Golos Text': 'wght@400;500;600;700',
  Inter: 'ital,wght@0,400;0,500;0,600;0,700;0,800;1,400;1,700',
  'Libre Baskerville': 'ital,wght@0,400;0,700;1,400',
  Manrope: 'wght@400;500;600;700',
  Nunito: 'wght@400;600;700;800',
  'Nunito Sans': 'ital,wght@0,400;0,600;0,700;1,400;1,700',
  'Playfair Display': 'wght@600;700',
  'Plus Jakarta Sans': 'wght@400;500;600;700',
  Righteous: '',
  Sora: 'wght@600;700;800',
  'Source Serif 4': 'ital,wght@0,400;0,600;1,400',
  Spectral: 'ital,wght@0,500;0,700;1,500;1,700',
  'Work Sans': 'wght@400;500;600;700',
}

export const documentFonts = Object.keys(axesOf)

const serifs = new Set(['Fraunces', 'Libre Baskerville', 'Playfair Display', 'Source Serif 4', 'Spectral'])

/** The rule that fetches typefaces, from the application itself or from the service that its settings name. */
export function fontImport(families: string[]): string {
  const wanted = families.map((family) => {
    const axes = axesOf[family]
    return `family=${encodeURIComponent(family).replaceAll('%20', '+')}${axes ? `:${axes}` : ''}`
  })
  return `@import url("${fontAddress}?${wanted.join('&')}&display=swap");`
}

/** Also of one that came in a file, with its tag before it. */
const familyName = /^(?:[A-Z]{6}\+)?-?[\p{L}\p{N}][\p{L}\p{N} _-]*$/u

/** The families that a text names, without quotes; undefined where it is anything but a list of names. */
export function fontFamiliesOf(text: string): string[] | undefined {
  const names = text.split(',').map((name) => name.trim().replace(/^(['"])(.*)\1$/, '$2'))
  return names.every((name) => familyName.test(name)) ? names : undefined
}

const generic = new Set(['serif', 'sans-serif', 'monospace', 'cursive', 'system-ui', '-apple-system'])

/** As style sheets write it, with a similar typeface of the device behind it. */
export function fontStack(families: string[]): string {
  const names = families.map((name) => (generic.has(name) ? name : `'${name}'`))
  if (families.length > 1) return names.join(',')
  const similar = serifs.has(families[0] ?? '') ? ['Georgia', 'serif'] : ['system-ui', 'sans-serif']
  return [...names, `'${scriptFamily}'`, ...similar].join(',')
}

/** The forms that a typeface on offer has, as "400" and "700italic"; undefined for one that is not on offer. */
export function fontVariants(family: string): string[] | undefined {
  const axes = axesOf[family]
  if (axes === undefined) return undefined
  const [names = '', forms = ''] = axes.split('@')
  const order = names.split(',')
  const variants = forms.split(';').map((form) => {
    const values = form.split(',')
    const weight = values[order.indexOf('wght')] ?? '400'
    return values[order.indexOf('ital')] === '1' ? `${weight}italic` : weight
  })
  return axes ? variants : ['400']
}

/** The style sheet with the rules of a typeface on offer. The application's own holds those of all. */
export function fontStylesheet(family: string, axes = axesOf[family]): string {
  if (fontAddress.startsWith('/')) return fontAddress
  const name = encodeURIComponent(family).replaceAll('%20', '+')
  return `${fontAddress}?family=${name}${axes ? `:${axes}` : ''}&display=swap`
}

type Form = { weight: number | null; style: string | null }

/** The same for one that a workspace took from the web font service; undefined where no service is set. */
export function serviceStylesheet(family: string, forms: Form[]): string | undefined {
  if (fontAddress.startsWith('/')) return undefined
  const places = forms.map(({ weight, style }) => `${/italic|oblique/i.test(style ?? '') ? 1 : 0},${weight ?? 400}`)
  const isUpright = places.every((place) => place.startsWith('0'))
  const sorted = [...new Set(places)].toSorted().map((place) => (isUpright ? place.slice(2) : place))
  return fontStylesheet(family, sorted.length > 0 ? `${isUpright ? '' : 'ital,'}wght@${sorted.join(';')}` : '')
}
