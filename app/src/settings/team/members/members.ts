import { holdsWords } from '~/shared/ui/optionSearch'
import type { Member } from '~/packages/core/people/membersData'
import { text } from '~/packages/core/text'
import { sortOrder, type ListState, type RecordList } from '~/shared/records/recordList'
import type { TeamGroup } from '~/app/src/settings/team/groups/groupsData'
import { heldRole } from '~/packages/core/rights/heldRole'

/** The address of the list also holds who is open beside it. */
export const memberList: RecordList = {
  id: 'team',
  name: text('ui-settings:team.members', 'Members'),
  href: '/settings/team',
  sort: 'display_name',
  filters: [
    { id: 'role', kind: 'choice', label: text('ui-settings:team.role', 'Role') },
    { id: 'group', kind: 'choice', label: text('ui-settings:team.group', 'Group') },
    { id: 'member', kind: 'text', label: text('ui-settings:team.member', 'Member') },
  ],
}

/** Opens a person beside the list. */
export const memberHref = (userId: string) => `${memberList.href}?member=${userId}`

export const groupsOf = (groups: TeamGroup[], userId: string): TeamGroup[] =>
  groups.filter(({ people }) => people.some((person) => person.user_id === userId))

type Sortable = 'display_name' | 'role' | 'last_active_at' | 'access_ends_at'

/** The members that a list asks for, in its order. What is empty comes last. */
export function listedMembers(members: Member[], groups: TeamGroup[], { search, filters, sort }: ListState): Member[] {
  const wanted = filters.group && new Set(groups.filter(({ id }) => filters.group?.includes(id)).flatMap(idsOf))
  const found = members.filter(
    (member) =>
      holdsWords(`${member.display_name} ${member.email} ${member.profile?.job_title ?? ''}`, search) &&
      (!filters.role || filters.role.includes(heldRole(member))) &&
      (!wanted || wanted.has(member.user_id)),
  )
  const { column, ascending } = sortOrder(sort)
  // They come by name.
  if (column === 'display_name') return ascending ? found : found.toReversed()
  const valueOf = (member: Member) => member[column as Sortable] ?? ''
  return found.toSorted((one, other) => {
    const [a, b] = [valueOf(one), valueOf(other)]
    if (a === b) return 0
    if (!a || !b) return a ? -1 : 1
    return a < b === ascending ? -1 : 1
  })
}

const idsOf = ({ people }: TeamGroup) => people.map(({ user_id }) => user_id)

/** The columns of the file that a selection is saved as. */
export const exportColumns = [
  'Name',
  'Email',
  'Role',
  'Custom Role',
  'Groups',
  'Joined',
  'Last Active',
  'Access Ends At',
]

export function exportRow(member: Member, groups: TeamGroup[], customRoles: { id: string; name: string }[]): string[] {
  return [
    member.display_name,
    member.email,
    member.role,
    customRoles.find(({ id }) => id === member.custom_role_id)?.name ?? '',
    groupsOf(groups, member.user_id)
      .map(({ name }) => name)
      .join('; '),
    member.created_at,
    member.last_active_at ?? '',
    member.access_ends_at ?? '',
  ]
}
