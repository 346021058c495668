/*
 * Reads the stored texts of a role, writes the whole row in one upsert, and then logs what
 * differs. The reading has to come first: it fills in texts that were left out, and after the
 * upsert the former ones would be gone. The former rights come from the caller instead.
 */
import type { PlatformRole } from '~/modules/operators/services/platformRoles'
import { platformRoleDefaults } from '~/modules/operators/services/platformRoles'
import { logPlatformUserActivity } from '~/packages/core/activity/auditLogs'
import { backendClient } from '~/packages/db/backendClient'

type RoleConfig = {
  role: PlatformRole
  /** Left out for the role that has everything anyway. */
  permissions?: string[]
  label?: string
  description?: string
}

/**
 * Order does not matter, but both lists must be free of duplicates: ['a', 'a'] would pass as equal
 * to ['a', 'b'].
 */
export const hasSameRights = (one: readonly string[], other: readonly string[]) =>
  one.length === other.length && one.every((right) => other.includes(right))

/** Stores what a role opens and is called, and writes down what of it is new. Texts that are left out stay as they are. */
export async function saveRoleConfig(
  { role, permissions, label, description }: RoleConfig,
  formerPermissions: readonly string[],
): Promise<void> {
  const stored = backendClient.from('platform_role_config').select('label, description').eq('role', role)
  const { data } = await stored.maybeSingle().throwOnError()
  const known = platformRoleDefaults[role]
  const former = {
    label: data?.label ?? known.label.english,
    description: data?.description ?? known.description.english,
  }
  const texts = { label: label ?? former.label, description: description ?? former.description }
  // Without permissions the column is missing from the row, so an existing value stays. An empty
  // array is truthy and is stored as no rights.
  const row = { role, ...(permissions && { permissions }), ...texts }
  await backendClient.from('platform_role_config').upsert(row, { onConflict: 'role' }).throwOnError()

  const { session } = (await backendClient.auth.getSession()).data
  // The role is already stored at this point; without a session only the log entries are skipped.
  if (!session) return
  const targetUserId = session.user.id
  const note = (action: string, details: Record<string, string | string[]>) =>
    logPlatformUserActivity(backendClient, { targetUserId, action, details: { role, ...texts, ...details } })
  if (permissions && !hasSameRights(permissions, formerPermissions)) {
    await note('role_permissions_updated', { permissions })
  }
  if (texts.label !== former.label || texts.description !== former.description) await note('role_config_updated', {})
}
