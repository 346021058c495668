import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Json } from '~/packages/db/database.types'
import { deleteRow } from '~/shared/records/changeRow'
import { requireChanged } from '~/shared/records/requireChanged'
import { type BrandPlaceholder, placeholderOf } from './placeholders'

export const placeholdersKey = (workspaceId: string) => ['workspace-placeholders', workspaceId]

export function placeholdersQuery(workspaceId: string, kind?: string) {
  return queryOptions({
    queryKey: kind ? [...placeholdersKey(workspaceId), kind] : placeholdersKey(workspaceId),
    queryFn: async ({ signal }): Promise<BrandPlaceholder[]> => {
      const rows = backendClient
        .from('brand_hub_placeholders')
        .select()
        .match({ workspace_id: workspaceId, state: 'active', ...(kind && { kind }) })
      const { data } = await rows.order('created_at', { ascending: false }).abortSignal(signal).throwOnError()
      return data.map(placeholderOf)
    },
    enabled: workspaceId !== '',
  })
}

export function myPlaceholderValuesQuery(workspaceId: string, userId: string) {
  return backendQuery(['workspace-placeholder-values', workspaceId, userId], () =>
    backendClient
      .from('brand_hub_placeholder_values')
      .select('placeholder_id, value, updated_at')
      .eq('workspace_id', workspaceId)
      .eq('user_id', userId),
  )
}

/** Where the value of a field comes from, and what of it. */
export type PlaceholderFields = {
  name: string
  kind: string
  metadata?: { field_kind?: string }
  source_type?: 'free_input' | 'user_profile' | 'brand_asset'
  binding?: Json
}
type NewPlaceholder = PlaceholderFields & { id?: string; workspaceId: string }

/** A new field, to which each person gives a value unless told otherwise. The database makes its key of the name. */
export async function createPlaceholder({ workspaceId, ...field }: NewPlaceholder): Promise<BrandPlaceholder> {
  const row = { source_type: 'free_input', ...field, workspace_id: workspaceId, state: 'active' }
  const { data } = await backendClient.from('brand_hub_placeholders').insert(row).select().single().throwOnError()
  return placeholderOf(data)
}

/** Its key stays, by which templates know it. */
export async function updatePlaceholder(id: string, fields: PlaceholderFields): Promise<void> {
  const rows = backendClient.from('brand_hub_placeholders').update(fields).eq('id', id).select('id')
  requireChanged((await rows.throwOnError()).data)
}

/** Takes a field out of the list. What was tied to it in designs keeps its key, and is filled by it all the same. */
export const deletePlaceholder = (id: string): Promise<void> => deleteRow('brand_hub_placeholders', id)

type Place = { workspaceId: string; placeholderId: string }

export async function setPlaceholderValue({ workspaceId, placeholderId, value }: Place & { value: Json }) {
  const row = { workspace_id: workspaceId, placeholder_id: placeholderId, value: value ?? {} }
  await backendClient
    .from('brand_hub_placeholder_values')
    .upsert(row, { onConflict: 'workspace_id,user_id,placeholder_id' })
    .throwOnError()
}

export async function clearPlaceholderValue({ workspaceId, placeholderId }: Place) {
  const mine = backendClient.from('brand_hub_placeholder_values').delete().eq('workspace_id', workspaceId)
  await mine.eq('placeholder_id', placeholderId).throwOnError()
}
