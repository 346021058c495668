import type { WorkspaceRecord } from '~/modules/operators/workspaces/workspacesData'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { changeRow } from '~/shared/records/changeRow'

export const networks = {
  linkedin: 'LinkedIn',
  twitter: 'Twitter',
  facebook: 'Facebook',
  instagram: 'Instagram',
  youtube: 'YouTube',
  tiktok: 'TikTok',
}
const networkIds = Object.keys(networks) as (keyof typeof networks)[]

/** What the overview of a workspace sets. */
export function overviewOf({ settings, custom_domain, allowed_email_domains }: WorkspaceRecord) {
  const kept = jsonObject(settings)
  const links = jsonObject(kept.social_links)
  return {
    custom_domain: custom_domain ?? '',
    allowed_email_domains: allowed_email_domains ?? [],
    default_landing_route: jsonText(kept.default_landing_route),
    crm_mode: jsonText(kept.crm_mode),
    email_bcc_admins: kept.email_bcc_admins === true,
    email_bcc_addresses: jsonText(kept.email_bcc_addresses),
    allow_external_email_accounts: kept.allow_external_email_accounts !== false,
    linkedin: jsonText(links.linkedin),
    twitter: jsonText(links.twitter),
    facebook: jsonText(links.facebook),
    instagram: jsonText(links.instagram),
    youtube: jsonText(links.youtube),
    tiktok: jsonText(links.tiktok),
  }
}

export type Overview = ReturnType<typeof overviewOf>

const settingNames = [
  'default_landing_route',
  'crm_mode',
  'email_bcc_admins',
  'email_bcc_addresses',
  'allow_external_email_accounts',
] as const

const written = (value: string | boolean) => (typeof value === 'string' ? value.trim() || null : value)

/** Sends only what somebody changed, so that what colleagues change meanwhile stays. */
export async function saveOverview(
  id: string,
  now: Overview,
  changed: (name: keyof Overview) => boolean,
): Promise<void> {
  const links = networkIds.filter(changed).map((name) => [name, written(now[name])])
  const p_patch = {
    ...Object.fromEntries(settingNames.filter(changed).map((name) => [name, written(now[name])])),
    ...(links.length > 0 && { social_links: Object.fromEntries(links) }),
  }
  if (Object.keys(p_patch).length > 0) {
    await backendClient.rpc('patch_workspace_omnar_settings', { p_workspace_id: id, p_patch }).throwOnError()
  }
  const domains = now.allowed_email_domains
  await changeRow('workspaces', id, {
    ...(changed('custom_domain') && { custom_domain: now.custom_domain.trim() || null }),
    ...(changed('allowed_email_domains') && { allowed_email_domains: domains.length > 0 ? domains : null }),
  })
}
