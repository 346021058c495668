import { isObject } from '~/packages/db/isObject'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { type HubPlaceholderMaps, idText } from './hubPlaceholders'
import type { TemplateField } from './templateField'

export type TemplatePages = Pick<DesignPage, 'elements'>[]

type RunEntry = NonNullable<CanvasElement['legacyPlaceholders']>[number]
type Hubs = HubPlaceholderMaps['legacyHubById']

export const elementsById = (pages: TemplatePages): Map<string, CanvasElement> =>
  new Map(pages.flatMap(({ elements }) => elements.map((element) => [element.id, element] as const)))

const isText = (value: unknown): value is string => typeof value === 'string' && value !== ''

/** The field for one piece of a text. A label that repeats the piece says nothing of it. */
export function buildLegacyField(field: TemplateField, entry: RunEntry, hubs: Hubs, hint?: string): TemplateField {
  const { originalText: text, placeholderId, tag } = entry
  const id = placeholderId === undefined ? undefined : String(placeholderId)
  const hub = id === undefined ? undefined : hubs.get(id)
  const own = hint && !hint.includes(text) ? hint : undefined
  return {
    ...field,
    label: hub?.name || own || text.trim() || hint || field.label,
    defaultValue: text,
    _legacyOriginalText: text,
    ...(id !== undefined && { _legacyPlaceholderId: id }),
    ...(hub?.profileFieldId && { _profileFieldId: hub.profileFieldId }),
    ...(isText(tag) && { _legacyBindingTag: tag }),
  }
}

/** Templates from before fill in pieces of a text: each becomes a field of its own. */
export function splitLegacyPlaceholders(fields: TemplateField[], pages: TemplatePages, hubs: Hubs): TemplateField[] {
  if (pages.length === 0) return fields
  const elements = elementsById(pages)
  return fields.flatMap((field) => {
    if (field._legacyOriginalText !== undefined || field.type !== 'text' || field._isInlineMergeTag) return [field]
    const known = elements.get(field.elementIds[0] ?? '')?.legacyPlaceholders
    const entries = Array.isArray(known) ? known.filter(({ originalText }) => isText(originalText)) : []
    if (entries.length === 0) return [field]
    return entries.map((entry, place) =>
      place === 0
        ? buildLegacyField(field, entry, hubs, field.label)
        : buildLegacyField({ ...field, key: `${field.key}::lp${place}` }, entry, hubs),
    )
  })
}

/** Pieces that are known by their id alone also get the tag of the field that fills them. */
export function resolveLegacyBindingTags(fields: TemplateField[], pages: TemplatePages): TemplateField[] {
  const elements = elementsById(pages)
  return fields.map((field) => {
    const { _legacyBindingTag, _legacyOriginalText, _legacyPlaceholderId: id, elementIds } = field
    if (_legacyBindingTag || !_legacyOriginalText || !id) return field
    const known = elements.get(elementIds[0] ?? '')?.legacyPlaceholders
    const entry = Array.isArray(known) ? known.find(({ placeholderId }) => String(placeholderId) === id) : undefined
    return isText(entry?.tag) ? { ...field, _legacyBindingTag: entry.tag } : field
  })
}

type OrderEntry = { order?: unknown; hub_placeholder_id?: unknown }
export type PlaceholderOrder = { placeholders: { [id: string]: OrderEntry | undefined } }

/** The lists in which an order was kept before it was one. */
const lists = ['texts', 'images', 'logos', 'colors', 'videos']

/** The order in which the author of a template wants its fields asked for. */
export function normalizePlaceholderOrder(config: unknown): PlaceholderOrder | null {
  if (!isObject(config)) return null
  if (isObject(config.placeholders)) {
    const known = Object.entries(config.placeholders)
    return { placeholders: Object.fromEntries(known.map(([id, entry]) => [id, isObject(entry) ? entry : undefined])) }
  }
  const entries = lists.flatMap((name) => (Array.isArray(config[name]) ? config[name].filter(isObject) : []))
  const ordered = entries.flatMap(({ legacy_id: legacy, hub_placeholder_id: hub }) => {
    const id = idText(legacy) || idText(hub)
    return id ? [[id, idText(hub) || null] as const] : []
  })
  if (ordered.length === 0) return null
  const placeholders = ordered.map(
    ([id, hub_placeholder_id], at) => [id, { order: at + 1, hub_placeholder_id }] as const,
  )
  return { placeholders: Object.fromEntries(placeholders) }
}

type Aliases = Pick<HubPlaceholderMaps, 'hubIdByLegacyId' | 'legacyAliasIdsById'>

/** Fields that the order does not name come last, and stay as they were among each other. */
export function orderFieldsByPlaceholderOrder(
  fields: TemplateField[],
  config: PlaceholderOrder | null,
  { hubIdByLegacyId, legacyAliasIdsById }: Aliases,
): TemplateField[] {
  const known = Object.entries(config?.placeholders ?? {}).flatMap(([id, entry]) =>
    typeof entry?.order === 'number' && Number.isFinite(entry.order)
      ? [{ id, order: entry.order, hub: entry.hub_placeholder_id }]
      : [],
  )
  if (known.length === 0) return fields
  const byId = new Map(known.map(({ id, order }) => [id, order]))
  const byHub = new Map(known.flatMap(({ hub, order }) => (isText(hub) ? [[hub, order] as const] : [])))
  const rankOf = ({ _legacyPlaceholderId: id }: TemplateField): number => {
    if (!id) return Infinity
    const ids = [id, ...(legacyAliasIdsById.get(id) ?? [])]
    const hub = ids.map((one) => hubIdByLegacyId.get(one)).find((one) => one !== undefined)
    const ofHub = hub === undefined ? undefined : byHub.get(hub)
    return ofHub ?? Math.min(...ids.map((one) => byId.get(one) ?? Infinity))
  }
  const ranks = new Map(fields.map((field) => [field, rankOf(field)]))
  if ([...ranks.values()].every((rank) => rank === Infinity)) return fields
  // Two that have no rank are as far apart as two with the same.
  return fields.toSorted((one, other) => {
    const [first, second] = [ranks.get(one)!, ranks.get(other)!]
    return first === second ? 0 : first - second
  })
}
