import { RoleBadge } from '~/shared/people/roles/RoleBadge'
import { useCustomRoles } from './useCustomRoles'

type Props = { held: { role: string | null; custom_role_id?: string | null } }

/** The role that somebody has, which may be one of the workspace's own. */
export function HeldRole({ held }: Props) {
  return <RoleBadge held={held} own={useCustomRoles().find(({ id }) => id === held.custom_role_id)} />
}
