import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import type { JsonObject } from '~/packages/db/jsonObject'
import { deleteRow } from '~/shared/records/changeRow'
import { logoAsPixels } from '~/shared/brand/logoAsPixels'

/** Stores the company with its shares, all or nothing. "changed" where somebody else has saved it since it was read. */
export async function applyCompanySetup(
  p_workspace_id: string,
  p_entity: JsonObject,
  p_plan: JsonObject,
): Promise<'saved' | 'changed'> {
  const wish = { p_workspace_id, p_entity, p_plan }
  const { data } = await backendClient.rpc('apply_company_setup', wish).throwOnError()
  return data ? 'saved' : 'changed'
}

export const deleteCompany = (id: string): Promise<void> => deleteRow('equity_entities', id)

/** What would lose its company, by the names of the tables. */
export const dependenciesQuery = (companyId: string) =>
  queryOptions({
    queryKey: ['entity-dependencies', companyId],
    queryFn: async ({ signal }) => {
      const asked = backendClient.rpc('company_dependencies', { p_company_id: companyId })
      return (await asked.abortSignal(signal).throwOnError()).data
    },
    staleTime: 0,
  })

/** The currency in which the books are kept. */
export async function baseCurrency(workspaceId: string): Promise<string | undefined> {
  const ours = backendClient.from('currencies').select('code').eq('workspace_id', workspaceId)
  return (await ours.eq('is_base_currency', true).maybeSingle().throwOnError()).data?.code
}

export const brandKitsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['ops-brand-kits', workspaceId],
    queryFn: async ({ signal }) => {
      const kits = backendClient.from('brand_kits').select('id, name, colors, fonts').eq('workspace_id', workspaceId)
      const sorted = kits.order('is_default', { ascending: false }).order('name')
      return (await sorted.abortSignal(signal).throwOnError()).data
    },
    staleTime: 5 * 60_000,
  })

/** The first logo of a brand kit, if it has one. */
export async function brandKitLogoUrl(kitId: string): Promise<string | null> {
  const { data } = await backendClient
    .from('brand_assets')
    .select('file_url')
    .eq('brand_kit_id', kitId)
    .eq('asset_class', 'logo')
    .not('file_url', 'is', null)
    .order('sort_order')
    .limit(1)
  return data?.[0]?.file_url ?? null
}

/** Keeps a logo in the person's own folder, and answers where. */
export async function uploadLogo(userId: string, given: File): Promise<string> {
  const file = await logoAsPixels(given)
  const path = `${userId}/company-${Date.now()}.${file.name.split('.').at(-1)?.toLowerCase() ?? 'png'}`
  const { error } = await backendClient.storage.from('logos').upload(path, file, { contentType: file.type })
  if (error) throw error
  return path
}

export const findInRegister = (country: string, text: string) => callFunction('company-lookup', { country, text })
