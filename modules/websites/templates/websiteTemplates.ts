import type { Json } from '~/packages/db/database.types'
import { text, type Text } from '~/packages/core/text'
import { pictureSaid, type SayReady } from '~/packages/core/templates/readyTexts'

/** A page that sites can begin with, from the catalogue or of the workspace. */
export type WebsiteTemplate = {
  id: string
  slug: string
  name: string
  description: string
  category: string
  icon: string
  sections: string[]
  subcategory: string | null
  contentStorageKey: string | null
  thumbnail: string | null
  colorPalette?: { brand: string[]; accent: string[]; neutral: string[] }
  origin: string
  /** Markup that stands in the row itself. */
  html: string | null
  /** It says what may be changed on its page. */
  hasRules: boolean
  /** Further templates that a whole site begins with, by their slugs. */
  pages: { title: string; slug: string }[]
}

export type WebsiteTemplateRow = {
  id: string | null
  slug: string | null
  name: string | null
  description: string | null
  category: string | null
  subcategory: string | null
  content_storage_key: string | null
  html_content?: string | null
  thumbnail_url: string | null
  colors_used: string[] | null
  pages?: Json
  permissions?: Json
}

function pagesIn(pages: Json | undefined): WebsiteTemplate['pages'] {
  return (Array.isArray(pages) ? pages : []).flatMap((page) => {
    if (typeof page !== 'object' || page === null || Array.isArray(page)) return []
    const { title, slug } = page
    return typeof title === 'string' && typeof slug === 'string' ? [{ title, slug }] : []
  })
}

export function toWebsiteTemplate(row: WebsiteTemplateRow, origin = 'public'): WebsiteTemplate {
  const colors = row.colors_used ?? []
  return {
    id: row.id ?? '',
    slug: row.slug ?? row.id ?? '',
    name: row.name ?? '',
    description: row.description ?? '',
    category: row.category ?? 'essential',
    icon: '',
    sections: [],
    subcategory: row.subcategory,
    contentStorageKey: row.content_storage_key,
    thumbnail: row.thumbnail_url,
    ...(colors.length > 0 && {
      colorPalette: { brand: colors.slice(0, 3), accent: colors.slice(3, 5), neutral: colors.slice(5) },
    }),
    origin,
    html: row.html_content ?? null,
    hasRules: Boolean(row.permissions),
    pages: pagesIn(row.pages),
  }
}

type Category = { key: string; name: Text; description: Text }
/** In the order in which they are shown. */
const categories: Category[] = [
  {
    key: 'essential',
    name: text('sites:categories.essential', 'Pages for every site'),
    description: text('sites:categories.essentialText', 'About, services, shop and contact'),
  },
  {
    key: 'real-estate',
    name: text('sites:categories.real-estate', 'Real Estate'),
    description: text('sites:categories.real-estateText', 'Homes for sale and for rent'),
  },
  {
    key: 'salon',
    name: text('sites:categories.salon', 'Salon & Spa'),
    description: text('sites:categories.salonText', 'Treatments and prices'),
  },
  {
    key: 'restaurant',
    name: text('sites:categories.restaurant', 'Restaurant'),
    description: text('sites:categories.restaurantText', 'Food, menu and tables'),
  },
  {
    key: 'consulting',
    name: text('sites:categories.consulting', 'Consulting'),
    description: text('sites:categories.consultingText', 'Advice and how to reach you'),
  },
  {
    key: 'photography',
    name: text('sites:categories.photography', 'Photography'),
    description: text('sites:categories.photographyText', 'Images first'),
  },
  {
    key: 'fitness',
    name: text('sites:categories.fitness', 'Fitness'),
    description: text('sites:categories.fitnessText', 'Courses and trainers'),
  },
  {
    key: 'trades',
    name: text('sites:categories.trades', 'Trades'),
    description: text('sites:categories.tradesText', 'What you build and repair'),
  },
  {
    key: 'retail',
    name: text('sites:categories.retail', 'Retail'),
    description: text('sites:categories.retailText', 'Shop window and shop'),
  },
]

/** A page of the catalogue as it stands in lists, in the words of the reader. */
export const listedInWords = (template: WebsiteTemplate, say: SayReady): WebsiteTemplate => ({
  ...template,
  name: say(template.name),
  description: say(template.description),
  thumbnail: template.thumbnail && pictureSaid(template.thumbnail, say),
  pages: template.pages.map((page) => ({ ...page, title: say(page.title) })),
})

export type TemplateGroup = { id: string; name: Text; description: Text | null; templates: WebsiteTemplate[] }

const keyOf = ({ category: kind, subcategory }: WebsiteTemplate) =>
  (kind === 'landing' && subcategory) || kind || 'essential'

/** Known groups in their order, then all others by name. */
export function groupWebsiteTemplates(templates: WebsiteTemplate[]): TemplateGroup[] {
  const found = new Map<string, WebsiteTemplate[]>()
  for (const template of templates) found.set(keyOf(template), [...(found.get(keyOf(template)) ?? []), template])
  const known = categories.filter(({ key }) => found.has(key)).map(({ key }) => key)
  const others = [...found.keys()].filter((key) => !known.includes(key)).toSorted()
  return [...known, ...others].map((id) => {
    const about = categories.find(({ key }) => key === id)
    return {
      id,
      name: about?.name ?? { key: '', english: id },
      description: about?.description ?? null,
      templates: found.get(id) ?? [],
    }
  })
}

/** The kinds of business that a new site is made for. */
export const templateCategories: { id: string; label: Text }[] = [
  { id: 'all', label: text('sites:kinds.all', 'All Templates') },
  ...categories.filter(({ key }) => key !== 'essential').map(({ key, name }) => ({ id: key, label: name })),
]

/** A set of pages that belong together. */
export type StarterKit = { id: string; name: Text; pageIds: string[] }

export const starterKits: StarterKit[] = [
  { id: 'shop', name: text('sites:kits.shop', 'Small shop'), pageIds: ['retail', 'shop', 'about', 'contact'] },
  {
    id: 'service',
    name: text('sites:kits.service', 'Service company'),
    pageIds: ['consulting', 'services', 'about', 'questions', 'contact'],
  },
]
