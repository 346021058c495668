import { readColor } from '~/packages/core/brand/readColor'
import type { TemplatePlaceholders } from '~/packages/core/storefront/shop'
import { normalizeBrandColors } from '~/shared/brand/brandKits'
import type { Json } from '~/packages/db/database.types'

/** One thing that people fill in, and what of the template takes it. */
export type TemplateField = {
  key: string
  label: string
  /** The fields of one group stand together. */
  group: string
  type: 'text' | 'image' | 'color' | 'logo' | 'toggle'
  required: boolean
  defaultValue: string | boolean | null
  validation?: { maxLength?: number; accept?: string }
  elementIds: string[]
  options?: { label: string; value: string }[]
  _serverField?: string
  _serverTag?: string
}

export type FieldValues = { [key: string]: string | boolean | undefined }

export type TemplateFillValues = {
  /** By the element: which of its properties gets what. */
  elementPlaceholders: { [elementId: string]: { [field: string]: string } }
  tagVariables: { [tag: string]: string }
}

const fieldTypes: { [type: string]: TemplateField['type'] | undefined } = {
  text: 'text',
  image: 'image',
  logo: 'logo',
  color: 'color',
}
const validations: { [type: string]: TemplateField['validation'] } = {
  text: { maxLength: 500 },
  image: { accept: 'image/*' },
  logo: { accept: 'image/*' },
}

const toggleKey = (page: number) => `page_toggle_${page}`

const pageToggles = ({ pages }: TemplatePlaceholders): TemplateField[] =>
  pages.length < 2
    ? []
    : pages.map(({ pageName }, index) => ({
        key: toggleKey(index),
        label: pageName || `Page ${index + 1}`,
        group: 'meta',
        type: 'toggle',
        required: false,
        defaultValue: true,
        elementIds: [],
      }))

function colorFields(kit: { colors: Json } | undefined): TemplateField[] {
  const options = normalizeBrandColors(kit?.colors ?? []).map(({ name, value }) => {
    const hex = readColor(value)
    return { label: name || hex || 'Color', value: hex || '#000000' }
  })
  const common = { group: 'brand', type: 'color' as const, required: false, elementIds: [], options }
  const [first, second] = options
  return [
    ...(first ? [{ ...common, key: 'brand_primary_color', label: 'Primary Color', defaultValue: first.value }] : []),
    ...(second ? [{ ...common, key: 'brand_accent_color', label: 'Accent Color', defaultValue: second.value }] : []),
  ]
}

/** What somebody fills in before a template is printed: its places, which pages there are, and the colours of the brand. */
export function buildPrintFormFields(placeholders: TemplatePlaceholders, kit?: { colors: Json }): TemplateField[] {
  const fields = placeholders.pages.flatMap(({ pageIndex, pageName, placeholders: places }) =>
    places.flatMap((place): TemplateField[] => {
      const type = fieldTypes[place.type]
      if (!type) return []
      return [
        {
          key: place.elementId,
          label: place.elementName || place.tag,
          group: placeholders.pages.length > 1 ? pageName || `Page ${pageIndex + 1}` : 'body',
          type,
          required: false,
          defaultValue: place.contentPreview || null,
          validation: validations[type],
          elementIds: [place.elementId],
          _serverField: place.field || undefined,
          _serverTag: place.tag || undefined,
        },
      ]
    }),
  )
  const all = [...fields, ...pageToggles(placeholders)]
  return all.length > 0 ? [...all, ...colorFields(kit)] : all
}

const isChoice = (key: string) => key.startsWith('page_toggle_') || key.startsWith('brand_')

/** The values that differ from what the template says, each by where it goes. */
export function buildPrintFillValues(fields: TemplateField[], values: FieldValues): TemplateFillValues {
  const filled: TemplateFillValues = { elementPlaceholders: {}, tagVariables: {} }
  for (const { key, defaultValue, elementIds, _serverField: field, _serverTag: tag } of fields) {
    const value = values[key]
    if (value === undefined || value === defaultValue || isChoice(key)) continue
    const [elementId] = elementIds
    if (field && elementId) filled.elementPlaceholders[elementId] = { [field]: String(value) }
    else if (tag) filled.tagVariables[tag] = String(value)
  }
  return filled
}

/** The places of the pages that somebody wants, from 0. */
export const chosenPages = (count: number, values: FieldValues): number[] =>
  Array.from({ length: count }, (_, index) => index).filter((index) => values[toggleKey(index)] !== false)

/** The colours that were chosen in place of those of the brand. */
export const chosenColors = (fields: TemplateField[], values: FieldValues): { [key: string]: string } =>
  Object.fromEntries(
    fields.flatMap(({ key, group, defaultValue }) => {
      const value = values[key]
      return group === 'brand' && typeof value === 'string' && value !== defaultValue ? [[key, value]] : []
    }),
  )
