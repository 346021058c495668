import { readColor } from '~/packages/core/brand/readColor'
import type { StyledSegment, TemplatePlaceholders } from '~/packages/core/storefront/shop'
import type { TextConstraints } from '~/packages/core/templates/rules/textRules'
import type { Json } from '~/packages/db/database.types'
import { normalizeBrandColors } from '~/shared/brand/brandKits'
import { readableTag } from './readableTag'

/** What the author of a template leaves open in a field, and from where its pictures come. */
export type FieldPermissions = {
  editable: boolean
  maxLength?: number
  /** Of the brand; without any, all of them. */
  allowedFolderIds?: string[]
  /** Single pictures, by their address or their key. */
  allowedAssetIds?: string[]
  allowPersonalAssets: boolean
  allowWorkspaceAssets: boolean
  allowStockImages: boolean
  allowUploads: boolean
}

/** What of the brand a field takes. */
export type BrandAssetBinding = {
  scope: 'all' | 'folders' | 'assets'
  folder_ids?: string[]
  asset_ids?: string[]
  kind?: 'text' | 'image' | 'logo' | 'color' | 'video' | 'audio' | 'motion_graphic'
}

/** One thing that people fill in, and what of the template takes it. */
export type TemplateField = {
  key: string
  label: string
  /** The fields of one group stand together. */
  group: string
  type: 'text' | 'image' | 'color' | 'logo' | 'video' | 'toggle'
  required: boolean
  defaultValue: string | boolean | null
  validation?: { maxLength?: number; accept?: string }
  elementIds: string[]
  options?: { label: string; value: string }[]
  /** What may be written there. */
  words?: TextConstraints
  permissions?: FieldPermissions
  /** In how many templates it is asked for. */
  templateCount?: number
  /** It stands for a field that the workspace has named, or a website has marked. */
  isLinked?: boolean
  /** The system knows what belongs there, such as the name of the company. */
  isDynamic?: boolean
  _serverField?: string
  _serverTag?: string
  /** The tags of all fields that became this one. */
  _serverTagAliases?: string[]
  /** The piece of a text that the value replaces, in templates from before. */
  _legacyOriginalText?: string
  _legacyPlaceholderId?: string
  _legacyBindingTag?: string
  /** What of a profile belongs there. */
  _profileFieldId?: string
  _assetBinding?: BrandAssetBinding
  /** What of a property listing belongs there. */
  _feedKey?: string
  _styledSegments?: StyledSegment[]
  /** It is written between braces, within a text that stays. */
  _isInlineMergeTag?: boolean
}

export type FieldValues = { [key: string]: string | boolean | undefined }

export type TemplateFillValues = {
  /** By the element: which of its properties gets what. */
  elementPlaceholders: { [elementId: string]: { [field: string]: string | StyledSegment[] } }
  tagVariables: { [tag: string]: string }
}

const fieldTypes: { [type: string]: TemplateField['type'] | undefined } = {
  text: 'text',
  image: 'image',
  logo: 'logo',
  color: 'color',
  video: 'video',
}
const validations: { [type: string]: TemplateField['validation'] } = {
  text: { maxLength: 500 },
  image: { accept: 'image/*' },
  logo: { accept: 'image/*' },
  video: { accept: 'video/*' },
}

/** A file fills it: a picture or a film. */
export const isFile = ({ type }: Pick<TemplateField, 'type'>): boolean => ['image', 'logo', 'video'].includes(type)

const toggleKey = (page: number) => `page_toggle_${page}`

/** Choices about the template as a whole, which no single element takes. */
export const isChoice = ({ key }: Pick<TemplateField, 'key'>): boolean =>
  key.startsWith('page_toggle_') || key.startsWith('brand_')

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

/** What a template asks for: its places, which pages there are, and the colours of the brand. */
export function fieldsFromTemplatePlaceholders(
  placeholders: TemplatePlaceholders,
  kit?: { colors: Json },
): TemplateField[] {
  const fields = placeholders.pages.flatMap(({ pageIndex, pageName, placeholders: places }) =>
    places.flatMap((place): TemplateField[] => {
      const type = fieldTypes[place.type]
      if (!type) return []
      const feedKey = /^listing\.(.+)$/i.exec(place.tag)?.[1]
      return [
        {
          key: place.elementId,
          label:
            (place.elementName !== place.tag && place.elementName) ||
            readableTag(place.tag) ||
            (type === 'text' ? place.contentPreview.slice(0, 40) : ''),
          group: placeholders.pages.length > 1 ? pageName || `Page ${pageIndex + 1}` : 'body',
          type,
          required: false,
          defaultValue: place.contentPreview || null,
          validation: validations[type],
          elementIds: [place.elementId],
          isLinked: place.tag !== '',
          _serverField: place.field || undefined,
          _serverTag: place.tag || undefined,
          ...(place.styledSegments?.length && { _styledSegments: place.styledSegments }),
          ...(feedKey && { _feedKey: feedKey }),
        },
      ]
    }),
  )
  const all = [...fields, ...pageToggles(placeholders)]
  return all.length > 0 ? [...all, ...colorFields(kit)] : all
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
