import type { SignatureVariables } from '~/packages/core/mail/signatureVariables'
import { textProblem } from '~/packages/core/templates/rules/textRules'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { DesignMetadata } from '~/shared/drawing/stored/design'
import { applyElementPermissions } from './allowedFields'
import { colorsInUse } from './colorsInUse'
import { dedupeFields, filterVisibleFields } from './fieldLists'
import { buildFillValues } from './fillValues'
import {
  attachBrandAssetBinding,
  type HubPlaceholderMaps,
  normalTag,
  storedValuesForFields,
  type UserValueMaps,
} from './hubPlaceholders'
import { listingValuesForFields, type PropertyListing } from './listingValues'
import { normalizePlaceholderOrder, orderFieldsByPlaceholderOrder, splitLegacyPlaceholders } from './olderPlaceholders'
import { matchProfileColumn } from './profileColumns'
import { type FieldValues, isFile, type TemplateField, type TemplateFillValues } from './templateField'

/** What is known before anybody types. */
export type KnownSources = {
  hubMaps: HubPlaceholderMaps
  /** Nothing where the person fills in everything. */
  profile?: Partial<SignatureVariables>
  userValueMaps: UserValueMaps
  /** Pictures of the brand, by the tags of the fields that show them. */
  brandPictures: Map<string, string>
  /** The colours of its palettes, by the tags of the fields that take one. */
  brandColors?: Map<string, { label: string; value: string }[]>
  listing?: PropertyListing | null
  /** What the companies of the workspace say of themselves, for the texts that follow them. */
  company?: Map<string, string>
}

type Template = {
  rawPlaceholders: TemplateField[]
  content: { pages: DesignPage[]; designMetadata: DesignMetadata }
}

/** A field under the name that the workspace gave it, with what of a profile or the brand belongs there. */
function enriched(field: TemplateField, maps: HubPlaceholderMaps): TemplateField {
  const isPiece = field._legacyOriginalText !== undefined
  const tag = normalTag(isPiece ? field._legacyBindingTag : field._serverTag)
  const named = {
    ...field,
    label: maps.hubNameByTag.get(tag) ?? field.label,
    _profileFieldId: field._profileFieldId ?? maps.profileBindingByTag.get(tag),
  }
  return attachBrandAssetBinding(named, maps)
}

/** What a template asks for, with its rules, in the order of its author. */
export function fieldsToFill({ rawPlaceholders, content }: Template, maps: HubPlaceholderMaps): TemplateField[] {
  const { pages, designMetadata } = content
  const split = splitLegacyPlaceholders(colorsInUse(rawPlaceholders, pages), pages, maps.legacyHubById)
  const fields = applyElementPermissions(split, pages, designMetadata).map((field) => enriched(field, maps))
  const order = normalizePlaceholderOrder(designMetadata.placeholder_order)
  return filterVisibleFields(orderFieldsByPlaceholderOrder(fields, order, maps))
}

/** What the rules of a template refuse is not filled in for anybody. */
const isAllowed = ({ options, words }: TemplateField, value: string): boolean =>
  (!options || options.some((option) => option.value === value)) && !(words && textProblem(value, words))

/** Each source over the ones before it: the profile, the brand, what the person wrote for templates, and a listing. */
export function knownValues(fields: TemplateField[], sources: KnownSources): { [key: string]: string } {
  const { profile = {}, brandPictures, brandColors, userValueMaps, listing } = sources
  const ofProfile = fields.flatMap((field) => {
    const column = matchProfileColumn(field)
    const value = column && profile[column]
    return value ? [[field.key, value] as const] : []
  })
  const ofBrand = fields.flatMap(({ key, type, _serverTag }) => {
    const tag = normalTag(_serverTag)
    const value = type === 'color' ? brandColors?.get(tag)?.[0]?.value : isFile({ type }) && brandPictures.get(tag)
    return value ? [[key, value] as const] : []
  })
  const all: { [key: string]: string } = {
    ...Object.fromEntries(ofProfile),
    ...Object.fromEntries(ofBrand),
    ...storedValuesForFields(fields, userValueMaps),
    ...listingValuesForFields(fields, listing),
  }
  return Object.fromEntries(
    fields.flatMap((field) => {
      const value = all[field.key]
      return value !== undefined && isAllowed(field, value) ? [[field.key, value]] : []
    }),
  )
}

const unlocked = (field: TemplateField): TemplateField =>
  field.permissions ? { ...field, permissions: { ...field.permissions, editable: true } } : field

/** What the person typed; nothing where they left a field alone. */
type Typed = (field: TemplateField) => string | boolean | undefined

/** What one template asks for and what of it is known, so that each key press only joins what is typed. */
export function prepareAutoFill(request: Template & KnownSources) {
  const fields = fieldsToFill(request, request.hubMaps).map((field): TemplateField => {
    const options = field.type === 'color' && request.brandColors?.get(normalTag(field._serverTag))
    return options ? { ...field, options } : field
  })
  const asked = dedupeFields(fields)
  const known = knownValues(asked, request)
  const enriched = asked.map(unlocked)
  return {
    fields,
    /** Each question once. */
    asked,
    known,
    /** All that goes into the template. What is known also fills fields that nobody may type in. */
    computeAutoFill(getUserTyped: Typed): TemplateFillValues & { enriched: TemplateField[] } {
      const values: FieldValues = { ...known }
      for (const field of asked) {
        const typed = field.permissions?.editable === false ? undefined : getUserTyped(field)
        if (typed !== undefined) values[field.key] = typed
      }
      return { ...buildFillValues(enriched, values, request.content.pages), enriched }
    },
  }
}
