import type { Member } from '~/packages/core/people/membersData'
import type { TeamGroup } from './groupsData'

/** What the list of people shows: all of them, those in no group, or a group by its id. */
export type GroupPlace = 'all' | 'none' | (string & {})

const isIn = ({ people }: TeamGroup, userId: string) => people.some((person) => person.user_id === userId)

export function peopleAt(place: GroupPlace, members: Member[], groups: TeamGroup[]): Member[] {
  if (place === 'all') return members
  if (place === 'none') return members.filter(({ user_id }) => groups.every((group) => !isIn(group, user_id)))
  const group = groups.find(({ id }) => id === place)
  return group ? members.filter(({ user_id }) => isIn(group, user_id)) : []
}

/** What it takes to bring people from one place to another. */
export type GroupMove = { groupIds: string[]; userIds: string[]; adds: boolean; from?: string }

/** The change behind people who are dragged from one place to another, and the one that takes it back. */
export function moveBetween(
  userIds: string[],
  from: GroupPlace,
  to: GroupPlace,
  groups: TeamGroup[],
): { change: GroupMove; undo: GroupMove[]; group: TeamGroup } | undefined {
  const [source, target] = [from, to].map((place) => groups.find(({ id }) => id === place))
  if (source === target) return undefined
  if (source && !target)
    return {
      change: { groupIds: [source.id], userIds, adds: false },
      undo: [{ groupIds: [source.id], userIds, adds: true }],
      group: source,
    }
  if (!target) return undefined
  // Who was there before stays there.
  const added = userIds.filter((id) => !isIn(target, id))
  if (!source && added.length === 0) return undefined
  return {
    change: { groupIds: [target.id], userIds, adds: true, from: source?.id },
    undo: [
      ...(source ? [{ groupIds: [source.id], userIds, adds: true }] : []),
      ...(added.length > 0 ? [{ groupIds: [target.id], userIds: added, adds: false }] : []),
    ],
    group: target,
  }
}
