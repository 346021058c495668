import { queryOptions } from '@tanstack/react-query'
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

/** Gives a member the task of keeping the templates in order, or takes it back. */
export async function setTemplateManager(membershipId: string, isGiven: boolean): Promise<void> {
  const change = { p_membership_id: membershipId, p_given: isGiven }
  await backendClient.rpc('set_template_manager', change).throwOnError()
}

const raised = (message: string) => Object.assign(new Error(message), { code: 'P0001' })

/** Gives a member another address to sign in with, which counts once they have confirmed it. */
export async function changeMemberAddress(workspaceId: string, targetUserId: string, newEmail: string): Promise<void> {
  const body = { workspaceId, targetUserId, newEmail, updateProfile: true, updateEmployee: true }
  const { error, isSSO, provider } = await callFunction('admin-update-user-email', body)
  if (isSSO) {
    const told = translations.t(
      'ui-settings:team.addressByProvider',
      'The address can only be changed at {{provider}}, where they sign in.',
      { provider },
    )
    throw raised(told)
  }
  if (error) throw raised(error)
}

/** The address of a member that waits to be confirmed. */
export function newAddressQuery(userId: string) {
  return queryOptions({
    queryKey: ['member-new-address', userId],
    queryFn: async () => (await backendClient.rpc('member_new_address', { p_user_id: userId }).throwOnError()).data,
  })
}

/** Mails the link that confirms the new address again, or answers it. */
export const confirmAgain = (workspaceId: string, userId: string, action: 'resend_email' | 'generate_link') =>
  callFunction('admin-resend-verification', { workspaceId, userId, action })

export const sendWelcomeMail = (workspaceId: string, userId: string) =>
  callFunction('send-welcome-email', { workspaceId, userId })

/** Mails a member a link to choose a new password. Who signs in by a provider has none, which is a failure here. */
export async function sendPasswordReset(email: string, workspaceId: string, adminInitiated?: true): Promise<void> {
  const body = { email: email.trim(), adminInitiated, workspaceId }
  const { error, provider } = await callFunction('request-password-reset', body)
  if (!error) return
  const { t } = translations
  const reason = provider ? t('ui-settings:team.byProvider', 'They sign in with {{provider}}', { provider }) : error
  throw raised(reason)
}
