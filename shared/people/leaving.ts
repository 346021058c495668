import type { Member } from '~/packages/core/people/membersData'

/** In days. Whoever runs a workspace counts as there when they came within this time. */
export const activeWithin = 30

/**
 * As what a member is needed, and so can't leave: a workspace keeps an owner, and an administrator who was there lately.
 * The database decides the same when somebody leaves.
 */
export function neededAs(member: Member, members: Member[], now: Date): 'owner' | 'admin' | undefined {
  const others = members.filter(
    ({ id, access_ends_at }) => id !== member.id && (!access_ends_at || new Date(access_ends_at) > now),
  )
  if (member.role === 'owner') {
    return others.some(({ role, access_ends_at }) => role === 'owner' && !access_ends_at) ? undefined : 'owner'
  }
  if (member.role !== 'admin') return undefined
  const since = now.getTime() - activeWithin * 24 * 3600 * 1000
  const isThere = ({ role, last_active_at, created_at }: Member) =>
    (role === 'owner' || role === 'admin') && Date.parse(last_active_at ?? created_at) > since
  return others.some(isThere) ? undefined : 'admin'
}
