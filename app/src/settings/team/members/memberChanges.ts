import { backendClient } from '~/packages/db/backendClient'
import type { AccessLevel, ModuleKey } from '~/packages/core/rights/modulePermissions'
import { translations } from '~/packages/core/translations'
import { callFunction } from '~/packages/db/callFunction'

export type ProfileChanges = { display_name?: string | null; job_title?: string | null; phone?: string | null }

export async function changeMemberProfile(userId: string, changes: ProfileChanges): Promise<void> {
  await backendClient.rpc('change_member_profile', { p_user_id: userId, p_changes: changes }).throwOnError()
}

/** A level of their own in one module; without one their role decides again. */
export async function setMemberLevel(membershipId: string, module: ModuleKey, level?: AccessLevel): Promise<void> {
  const change = { p_membership_id: membershipId, p_module: module, p_level: level }
  await backendClient.rpc('set_member_level', change).throwOnError()
}

/** Mails a member a link to choose a new password. Who signs in by a provider has none, which is a failure here. */
export async function sendPasswordReset(email: string, workspaceId: string, adminInitiated?: true): Promise<void> {
  const body = { email: email.trim(), adminInitiated, workspaceId }
  const { error, provider } = await callFunction<{ error?: string; provider?: string }>('request-password-reset', body)
  if (!error) return
  const { t } = translations
  const reason = provider ? t('ui-settings:team.byProvider', 'They sign in with {{provider}}', { provider }) : error
  throw Object.assign(new Error(reason), { code: 'P0001' })
}
