import { text, type Text } from '~/packages/core/text'
import { bodyOf } from './documentBodies'
import { documentTypeKeys, documentTypes, type DocumentCategory, type DocumentType } from './documentTypes'
import { stylesheetOf, type SetId } from './setStyles'

type SetStyle = {
  primaryColor: string
  secondaryColor: string
  accentColor: string
  fontFamily: string
  headingFont: string
  borderRadius: string
  cardStyle: 'bordered' | 'elevated' | 'flat'
}

export type TemplateSet = {
  id: SetId
  /** As templates are stored. */
  name: string
  title: Text
  description: Text
  styleCategory: 'classic' | 'modern' | 'trendy' | 'tech'
  styleTags: string[]
  /** Only for small pictures of the set: what documents wear stands in its stylesheet. */
  style: SetStyle
}

function set(
  id: SetId,
  title: Text,
  description: Text,
  styleTags: [TemplateSet['styleCategory'], ...string[]],
  colors: [string, string, string],
  fonts: [body: string, heading: string],
  borderRadius: string,
  cardStyle: SetStyle['cardStyle'],
): TemplateSet {
  const [primaryColor, secondaryColor, accentColor] = colors
  const [fontFamily, headingFont] = fonts
  const style = { primaryColor, secondaryColor, accentColor, fontFamily, headingFont, borderRadius, cardStyle }
  return { id, name: title.english, title, description, styleCategory: styleTags[0], styleTags, style }
}

const sans = (name: string) => `'${name}', system-ui, sans-serif`
const serif = (name: string) => `'${name}', Georgia, serif`

export const defaultSetId = 'modern'

/** The built-in styles of business documents. */
export const templateSets: TemplateSet[] = [
  set(
    'executive',
    text('common:styleName.executive', 'Executive'),
    text(
      'common:style.executive',
      'Editorial elegance — navy, gold and serif type. Built for professional services, law firms and consultancies.',
    ),
    ['classic'],
    ['#16243a', '#b6892a', '#2d5a87'],
    [serif('Source Serif 4'), serif('Playfair Display')],
    '3px',
    'bordered',
  ),
  set(
    'modern',
    text('common:styleName.modern', 'Modern'),
    text(
      'common:style.modern',
      'Clean, geometric and confident — generous white space with a single accent. Ideal for tech, startups and SaaS.',
    ),
    ['modern', 'trendy'],
    ['#4f46e5', '#7c3aed', '#6366f1'],
    [sans('Plus Jakarta Sans'), sans('Sora')],
    '12px',
    'elevated',
  ),
  set(
    'creative',
    text('common:styleName.creative', 'Creative'),
    text(
      'common:style.creative',
      'Bold and expressive — oversized type, warm color and energy. Great for agencies, studios and brand teams.',
    ),
    ['trendy'],
    ['#f43f5e', '#fb923c', '#f97316'],
    [sans('DM Sans'), serif('Fraunces')],
    '10px',
    'elevated',
  ),
  set(
    'classic',
    text('common:styleName.classic', 'Classic'),
    text(
      'common:style.classic',
      'Traditional and trustworthy — centred masthead, fine rules and restraint. Best for finance, insurance and healthcare.',
    ),
    ['classic'],
    ['#1f3a5f', '#7d8aa3', '#1f3a5f'],
    [serif('Libre Baskerville'), serif('Libre Baskerville')],
    '0px',
    'flat',
  ),
  set(
    'fresh',
    text('common:styleName.fresh', 'Fresh'),
    text(
      'common:style.fresh',
      'Bright and friendly — soft color, rounded shapes and warmth. Perfect for hospitality, retail and wellness.',
    ),
    ['trendy', 'modern'],
    ['#0d9488', '#34d399', '#10b981'],
    [sans('Nunito'), sans('Baloo 2')],
    '18px',
    'elevated',
  ),
  set(
    'slate',
    text('common:styleName.slate', 'Slate'),
    text(
      'common:style.slate',
      'Sophisticated dark mode — high contrast, refined and premium. Made for luxury brands and premium services.',
    ),
    ['tech'],
    ['#0f172a', '#1e293b', '#38bdf8'],
    [sans('Manrope'), sans('Sora')],
    '14px',
    'bordered',
  ),
  set(
    'bigtype',
    text('common:styleName.bigtype', 'Big Type'),
    text(
      'common:style.bigtype',
      'Statement-making scale — an oversized headline in your brand color on a crisp white canvas. For consulting, agencies and premium services.',
    ),
    ['trendy', 'modern'],
    ['#000000', '#333333', '#000000'],
    [sans('DM Sans'), sans('Anton')],
    '0px',
    'flat',
  ),
  set(
    'circus',
    text('common:styleName.circus', 'Circus'),
    text(
      'common:style.circus',
      'Bold, joyful and full of energy — vibrant color, rounded shapes and a personality that pops. For retail, events and consumer brands.',
    ),
    ['trendy'],
    ['#f59e0b', '#ef4444', '#8b5cf6'],
    [sans('Nunito'), sans('Righteous')],
    '24px',
    'elevated',
  ),
  set(
    'editorial',
    text('common:styleName.editorial', 'Editorial'),
    text(
      'common:style.editorial',
      'Newspaper precision — structured hierarchy, fine rules and authoritative type. For media, publishing, enterprise communications and annual reports.',
    ),
    ['classic', 'modern'],
    ['#1a2744', '#c8102e', '#c8102e'],
    [sans('Work Sans'), serif('Spectral')],
    '0px',
    'bordered',
  ),
]

export const findTemplateSet = (id: string): TemplateSet | undefined => templateSets.find((one) => one.id === id)

/** What workspaces choose from. */
export const workspaceTemplateSets = templateSets.slice(0, 6)

export function filterTemplateSetsByStyle(style: string): TemplateSet[] {
  if (!style || style === 'all') return workspaceTemplateSets
  return workspaceTemplateSets.filter((one) => one.styleTags.includes(style))
}

export type SetTemplate = {
  id: string
  name: string
  documentType: DocumentType
  setId: SetId
  category: DocumentCategory
  html: string
}

/** One template, put together of the look of its set and the content of its type. */
export function templateOf({ id, name }: TemplateSet, documentType: DocumentType): SetTemplate {
  const { label, category } = documentTypes[documentType]
  return {
    id: `${id}-${documentType.replaceAll('_', '-')}`,
    name: `${name} ${label.english}`,
    documentType,
    setId: id,
    category,
    html: `${stylesheetOf(id)}\n<div class="zorvex-doc zorvex-doc--${id}">\n${bodyOf(documentType)}\n</div>`,
  }
}

export const templatesOf = (set: TemplateSet): SetTemplate[] => documentTypeKeys.map((type) => templateOf(set, type))
