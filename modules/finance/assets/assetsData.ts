import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { Database } from '~/packages/db/database.types'
import { conditionsOf, narrow } from '~/shared/records/filters'
import { inOrder, listPageQuery } from '~/shared/records/listPageQuery'
import type { ListState } from '~/shared/records/recordList'
import { recordQuery } from '~/shared/records/recordQuery'
import { buildSearchFilter } from '~/shared/records/searchFilter'
import { assetList } from './assets'

type Tables = Database['public']['Tables']
export type Asset = Tables['fixed_assets']['Row']
export type NewAsset = Tables['fixed_assets']['Insert']
export type Maintenance = Tables['asset_maintenance']['Insert']

export const assetsPageQuery = (workspaceId: string, state: ListState, entityId: string | null) =>
  listPageQuery('fixed_assets', workspaceId, { ...state, entityId }, () => {
    let found = backendClient.from('fixed_assets').select().eq('workspace_id', workspaceId)
    if (entityId) found = found.eq('entity_id', entityId)
    const words = buildSearchFilter(state.search, {
      columns: ['asset_name', 'asset_code', 'serial_number', 'assigned_to_name'],
    })
    if (words) found = found.or(words)
    return inOrder(narrow(found, conditionsOf(assetList.filters, state.filters)), state.sort)
  })

export const assetQuery = (workspaceId: string, id: string) =>
  recordQuery('fixed_assets', workspaceId, id, () => backendClient.from('fixed_assets').select())

const newest = { ascending: false }

export const lifecycleQuery = (assetId: string) =>
  queryOptions({
    queryKey: ['asset_lifecycle', assetId],
    queryFn: async ({ signal }) => {
      const told = backendClient.from('asset_lifecycle').select().eq('asset_id', assetId)
      return (await told.order('created_at', newest).limit(500).abortSignal(signal).throwOnError()).data
    },
  })
export type LifeEvent = Tables['asset_lifecycle']['Row']

export const maintenanceQuery = (assetId: string) =>
  queryOptions({
    queryKey: ['asset_maintenance', assetId],
    queryFn: async ({ signal }) => {
      const done = backendClient.from('asset_maintenance').select().eq('asset_id', assetId)
      return (await done.order('maintenance_date', newest).limit(500).abortSignal(signal).throwOnError()).data
    },
  })

/** What is still to be posted for a month, by company. */
export const openDepreciationQuery = (workspaceId: string, period: string) =>
  backendQuery(['fixed_assets', workspaceId, 'depreciation', period], () => {
    const wish = { p_workspace_id: workspaceId, p_period: period }
    return backendClient.rpc('get_open_depreciation', wish)
  })

export const postMonthlyDepreciation = async (p_workspace_id: string, p_period: string) =>
  (await backendClient.rpc('post_depreciation', { p_workspace_id, p_period }).throwOnError()).data

export type Disposal = { id: string; date: string; amount: number; notes: string }

export async function disposeAsset({ id, date, amount, notes }: Disposal): Promise<void> {
  await backendClient
    .rpc('dispose_fixed_asset', { p_asset_id: id, p_date: date, p_amount: amount, p_notes: notes })
    .throwOnError()
}

/** With the id that the form keeps, a repeated request is the same record. */
export async function recordMaintenance(done: Maintenance): Promise<void> {
  await backendClient.from('asset_maintenance').upsert(done, { ignoreDuplicates: true }).throwOnError()
}

/** Stores a photo or a receipt where whoever sees the asset may read it, and answers its key. */
export async function storeAssetFile(workspaceId: string, assetId: string, file: File): Promise<string> {
  const extension = file.name.split('.').pop()?.replace(/[^\w]/g, '') ?? 'bin'
  const path = `${workspaceId}/fixed_assets/${assetId}/${Date.now()}.${extension}`
  const { error } = await backendClient.storage.from('assets').upload(path, file, { contentType: file.type })
  if (error) throw error
  return path
}
