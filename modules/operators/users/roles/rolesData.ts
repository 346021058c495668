import type { PlatformRole } from '~/modules/operators/services/platformRoles'
import { platformRoleDefaults } from '~/modules/operators/services/platformRoles'
import { logPlatformUserActivity } from '~/packages/core/activity/auditLogs'
import { backendClient } from '~/packages/db/backendClient'
import { getOmnarSession } from '~/packages/db/sessionStore'

type RoleConfig = {
  role: PlatformRole
  /** Left out for the role that has everything anyway. */
  permissions?: string[]
  label?: string
  description?: string
}

const nobody = '00000000-0000-0000-0000-000000000000'

export const hasSameRights = (one: readonly string[], other: readonly string[]) =>
  one.length === other.length && one.every((right) => other.includes(right))

/** Stores what a role opens and is called. Texts that are left out stay as they are, and a role that can't be read stays whole. */
export async function saveRoleConfig({ role, permissions, label, description }: RoleConfig): Promise<void> {
  const stored = backendClient.from('platform_role_config').select('permissions, label, description').eq('role', role)
  const { data: before } = await stored.maybeSingle().throwOnError()
  const known = platformRoleDefaults[role]
  const texts = {
    label: label ?? before?.label ?? known.label.english,
    description: description ?? before?.description ?? known.description.english,
  }
  const row = { role, ...(permissions && { permissions }), ...texts }
  await backendClient.from('platform_role_config').upsert(row, { onConflict: 'role' }).throwOnError()

  const targetUserId = getOmnarSession()?.user_id ?? nobody
  const note = (action: string, details: Record<string, string | boolean | string[]>) =>
    logPlatformUserActivity(backendClient, { targetUserId, action, details: { role, ...details } })
  if (permissions && !hasSameRights(permissions, before?.permissions ?? [])) {
    await note('role_permissions_updated', { permissions })
  }
  if (!before || texts.label !== before.label || texts.description !== before.description) {
    await note('role_config_updated', { ...texts, created: !before })
  }
}
