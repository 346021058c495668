import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { type BrandPlaceholder, isFreeInput } from '~/shared/brand/placeholders'
import { nameOfTag } from '~/shared/merging/placeholderKind'
import { normalName } from './normalName'
import type { BrandAssetBinding, TemplateField } from './templateField'

type Hub = { name?: string; profileFieldId?: string; kind?: string }

/** The fields that the workspace has named, by all that templates call them. */
export type HubPlaceholderMaps = {
  legacyHubById: Map<string, Hub>
  profileBindingByTag: Map<string, string>
  brandAssetBindingById: Map<string, BrandAssetBinding>
  brandAssetBindingByTag: Map<string, BrandAssetBinding>
  hubTagSet: Set<string>
  hubNameByTag: Map<string, string>
  legacyAliasIdsById: Map<string, string[]>
  hubIdByLegacyId: Map<string, string>
  hubIdByTag: Map<string, string>
  freeInputHubIds: Set<string>
  freeInputTags: Set<string>
}

type HubRow = Pick<BrandPlaceholder, 'id' | 'name' | 'kind' | 'source_type' | 'variable_key' | 'binding' | 'metadata'>

export const normalTag = (tag: string | null | undefined): string => normalName(nameOfTag(tag ?? ''))

const textsIn = (value: Json | undefined): string[] | undefined =>
  Array.isArray(value) ? value.filter((one) => typeof one === 'string') : undefined

const scopes = ['all', 'folders', 'assets'] as const
const kinds = ['text', 'image', 'logo', 'color', 'video', 'audio', 'motion_graphic'] as const

export function normalizeBrandAssetBinding(
  binding: Json | undefined,
  kind: string | null,
): BrandAssetBinding | undefined {
  const { scope: told, folder_ids, asset_ids } = jsonObject(binding)
  const scope = scopes.find((one) => one === told)
  if (!scope) return undefined
  return {
    scope,
    folder_ids: textsIn(folder_ids),
    asset_ids: textsIn(asset_ids),
    kind: kinds.find((one) => one === kind),
  }
}

/** An id that was kept as a text or a number; nothing for anything else. */
export const idText = (id: unknown): string => (typeof id === 'string' || typeof id === 'number' ? String(id) : '')

/** By which ids older templates know a field. */
function legacyIdsOf({ metadata }: Pick<HubRow, 'metadata'>): string[] {
  const { legacy_resource_ids: ids, legacy_resource_id: id } = metadata
  return (Array.isArray(ids) ? ids : [id]).map(idText).filter(Boolean)
}

export function buildHubPlaceholderMaps(rows: HubRow[]): HubPlaceholderMaps {
  const maps: HubPlaceholderMaps = {
    legacyHubById: new Map(),
    profileBindingByTag: new Map(),
    brandAssetBindingById: new Map(),
    brandAssetBindingByTag: new Map(),
    hubTagSet: new Set(),
    hubNameByTag: new Map(),
    legacyAliasIdsById: new Map(),
    hubIdByLegacyId: new Map(),
    hubIdByTag: new Map(),
    freeInputHubIds: new Set(),
    freeInputTags: new Set(),
  }
  for (const row of rows) {
    const { id, name, kind, source_type, binding } = row
    const profileFieldId = source_type === 'user_profile' ? jsonText(binding.profile_field_id) : ''
    const assets = source_type === 'brand_asset' ? normalizeBrandAssetBinding(binding, kind) : undefined
    const tag = normalTag(row.variable_key)
    if (isFreeInput(row)) {
      maps.freeInputHubIds.add(id)
      if (tag) maps.freeInputTags.add(tag)
    }
    if (tag) {
      maps.hubTagSet.add(tag)
      maps.hubIdByTag.set(tag, id)
      if (name) maps.hubNameByTag.set(tag, name)
      if (profileFieldId) maps.profileBindingByTag.set(tag, profileFieldId)
      if (assets) maps.brandAssetBindingByTag.set(tag, assets)
    }
    const legacyIds = legacyIdsOf(row)
    for (const legacyId of legacyIds) {
      maps.legacyHubById.set(legacyId, {
        name: name || undefined,
        profileFieldId: profileFieldId || undefined,
        kind: kind || undefined,
      })
      if (assets) maps.brandAssetBindingById.set(legacyId, assets)
      maps.legacyAliasIdsById.set(legacyId, legacyIds)
      maps.hubIdByLegacyId.set(legacyId, id)
    }
  }
  return maps
}

const suiting: { [type in TemplateField['type']]?: BrandAssetBinding['kind'][] } = {
  text: ['text', undefined],
  image: ['image', 'logo', undefined],
  logo: ['logo', 'image', undefined],
  color: ['color', undefined],
  video: ['video', undefined],
}

/** What of the brand belongs into a field, if its kind fits. A piece of a text takes only what is bound to itself. */
export function attachBrandAssetBinding(field: TemplateField, maps: HubPlaceholderMaps): TemplateField {
  const kindsOfField = suiting[field.type]
  if (field._assetBinding || !kindsOfField) return field
  const ofPiece = maps.brandAssetBindingById.get(field._legacyPlaceholderId ?? '')
  const ofTag = field._legacyOriginalText ? undefined : maps.brandAssetBindingByTag.get(normalTag(field._serverTag))
  const binding = ofPiece ?? ofTag
  return binding && kindsOfField.includes(binding.kind) ? { ...field, _assetBinding: binding } : field
}

/** The field of the workspace for which a place stands. */
export function hubIdOf(field: TemplateField, maps: HubPlaceholderMaps): string | undefined {
  const { _legacyPlaceholderId: id, _legacyBindingTag: ofPiece, _legacyOriginalText: piece, _serverTag: tag } = field
  return (
    maps.hubIdByLegacyId.get(id ?? '') ??
    maps.hubIdByTag.get(normalTag(ofPiece)) ??
    (piece ? undefined : maps.hubIdByTag.get(normalTag(tag)))
  )
}

/** Under what is kept what somebody writes there; null where it is not kept for the next template. */
export function freeInputKey(field: TemplateField, maps: HubPlaceholderMaps): string | null {
  const { _legacyPlaceholderId: id, _legacyBindingTag: ofPiece, _legacyOriginalText: piece, _serverTag: tag } = field
  const hub = maps.hubIdByLegacyId.get(id ?? '')
  if (hub && maps.freeInputHubIds.has(hub)) return `hub:${hub}`
  for (const name of [ofPiece, piece ? undefined : tag].map(normalTag)) {
    if (!maps.freeInputTags.has(name)) continue
    const known = maps.hubIdByTag.get(name)
    return known ? `hub:${known}` : `tag:${name}`
  }
  return null
}

export type UserValueMaps = { byTag: Map<string, string>; byId: Map<string, string> }

/** What a person has written in the fields of the workspace, by all that templates call them. */
export function buildUserValueMaps(rows: HubRow[], stored: Map<string | null, Json>): UserValueMaps {
  const maps: UserValueMaps = { byTag: new Map(), byId: new Map() }
  for (const row of rows) {
    const kept = stored.get(row.id)
    const value = typeof kept === 'string' ? kept : jsonText(jsonObject(kept).text)
    if (!value) continue
    const tag = normalTag(row.variable_key)
    if (tag) maps.byTag.set(tag, value)
    for (const id of legacyIdsOf(row)) maps.byId.set(id, value)
  }
  return maps
}

export function storedValuesForFields(
  fields: TemplateField[],
  { byTag, byId }: UserValueMaps,
): { [key: string]: string } {
  if (byTag.size === 0 && byId.size === 0) return {}
  return Object.fromEntries(
    fields.flatMap(({ key, _legacyPlaceholderId: id, _legacyBindingTag: ofPiece, _serverTag: tag }) => {
      const value = byId.get(id ?? '') ?? byTag.get(normalTag(ofPiece)) ?? byTag.get(normalTag(tag))
      return value === undefined ? [] : [[key, value]]
    }),
  )
}
