import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { platformDomain } from '~/packages/db/backendSettings'
import type { Json } from '~/packages/db/database.types'

const list = 'platform-setting'
/** Where a workspace is found that has no domain of its own. */
const usualDomain = platformDomain || location.hostname

/** What is stored under a key; null while nothing is. */
export const settingQuery = (key: string) =>
  queryOptions({
    queryKey: [list, key],
    queryFn: async ({ signal }) => {
      const settings = backendClient.from('platform_settings').select('setting_value').eq('setting_key', key)
      const { data } = await settings.abortSignal(signal).maybeSingle().throwOnError()
      return data?.setting_value ?? null
    },
  })

/** Stores a setting under its key, whether it was there before or not. */
async function saveSetting(setting_key: string, setting_value: Json, description: string): Promise<void> {
  const row = { setting_key, setting_value, description }
  await backendClient.from('platform_settings').upsert(row, { onConflict: 'setting_key' }).throwOnError()
}

export const saveTieredSubdomainSetting = (isOn: boolean): Promise<void> =>
  saveSetting(
    'tiered_subdomain_enabled',
    isOn,
    `When enabled, non-enterprise workspaces use slug.suffix.domain routing (e.g. halden.me.${usualDomain}). When disabled, all workspaces use flat slug.domain routing.`,
  )

export type MailSenderMode = 'legacy' | 'velmora'

/** Only the own sender is named; anything else means the mail platform. */
export const mailSenderModeOf = (value: Json | undefined): MailSenderMode => (value === 'legacy' ? 'legacy' : 'velmora')

export const saveMailSenderMode = (mode: MailSenderMode): Promise<void> =>
  saveSetting('mail_sender_mode', mode, 'Who sends the mail of the platform to many: "legacy" is our own queue.')

export const saveCompanyDetails = (details: Record<string, string | null>): Promise<void> =>
  saveSetting('company_details', details, 'The postal address below mail of the platform to many.')

export const saveSupportWorkspace = (workspace_id: string | null): Promise<void> =>
  saveSetting(
    'support_workspace',
    workspace_id && { workspace_id },
    'The workspace whose helpdesk takes reports and requests about the product',
  )

/** How many workspaces have which kind of address, the most first. */
export const domainRoutingQuery = backendQuery(['domain-routing'], () =>
  backendClient.rpc('domain_routing_summary', { p_default_domain: usualDomain }),
)
export type DomainRoutingGroup = Awaited<ReturnType<NonNullable<typeof domainRoutingQuery.queryFn>>>[number]
