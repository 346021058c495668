/*
 * Reads and saves a workspace's settings through the identity service, and keeps the last settings
 * it read as text in the browser. That copy has one key for all workspaces, so each successful
 * read replaces what another workspace left there. The query goes through the same fetch, which
 * turns to the copy only when the service answers 403.
 */
import { queryOptions } from '@tanstack/react-query'
import type { Json } from '~/packages/db/database.types'
import type { JsonObject } from '~/packages/db/jsonObject'
import { omnarFetch } from '~/packages/db/omnarFetch'
import { localText, readJson } from '~/packages/db/textStore'

/** Settings of a workspace that the identity service shares between products. */
export type OmnarSettings = JsonObject & { tenant_id?: string; integrationProviders?: string[] }

const storedKey = 'omnar_settings'
const pathOf = (tenantId: string) => `omnar-sdk-settings?tenant_id=${encodeURIComponent(tenantId)}`

/**
 * Gives the settings of whichever workspace was read last, so a caller has to compare `tenant_id`
 * before relying on them.
 */
export function getCachedOmnarSettings(): OmnarSettings | undefined {
  return readJson<OmnarSettings>(localText.get(storedKey))
}

export async function fetchOmnarSettings(tenantId: string): Promise<OmnarSettings> {
  const answer = await omnarFetch(pathOf(tenantId), { method: 'GET', tenantId })
  if (answer.status === 403) {
    console.warn('Omnar settings: 403 - not a member of tenant, using cached/fallback')
    const cached = getCachedOmnarSettings()
    // With workspace A kept, a 403 for B gives {} rather than A's settings; the query then counts
    // as successful.
    return cached?.tenant_id === tenantId ? cached : {}
  }
  if (!answer.ok) throw new Error('Failed to load Omnar settings')
  const settings: OmnarSettings = await answer.json()
  localText.set(storedKey, JSON.stringify(settings))
  return settings
}

export function omnarSettingsQuery(tenantId: string) {
  return queryOptions({ queryKey: ['omnar-settings', tenantId], queryFn: () => fetchOmnarSettings(tenantId) })
}

/** Stores one section, such as "branding", and leaves the others as they are. */
export async function saveOmnarSettingsSection(tenantId: string, section: string, value: Json): Promise<void> {
  const answer = await omnarFetch(pathOf(tenantId), { method: 'PATCH', tenantId, body: { section, value } })
  if (!answer.ok) throw new Error(`omnar-sdk-settings PATCH: ${answer.status} ${answer.statusText}`)
}
