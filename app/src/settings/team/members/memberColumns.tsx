import { text } from '~/packages/core/text'
import type { Member } from '~/packages/core/people/membersData'
import { GroupNames } from '~/app/src/settings/team/groups/GroupNames'
import { HeldRole } from '~/app/src/settings/team/roles/HeldRole'
import type { RecordColumn } from '~/shared/records/RecordTable'
import { Latin } from '~/shared/ui/Latin'
import { RecordLink } from '~/shared/ui/RecordLink'
import { AccessEnd } from './AccessEnd'
import { LastActive } from './LastActive'

/** The columns of the list; `hrefOf` opens a person beside it. */
export const memberColumns = (hrefOf: (userId: string) => string): RecordColumn<Member>[] => [
  {
    id: 'name',
    label: text('ui-settings:team.name', 'Name'),
    sort: 'display_name',
    width: 200,
    grow: 2,
    cell: ({ user_id, display_name, avatar_url }) => (
      <span className="font-medium">
        <RecordLink name={display_name} href={hrefOf(user_id)} url={avatar_url} />
      </span>
    ),
  },
  {
    id: 'role',
    label: text('ui-settings:team.role', 'Role'),
    sort: 'role',
    width: 150,
    stays: true,
    cell: (member) => <HeldRole held={member} />,
  },
  {
    id: 'last_active',
    label: text('ui-settings:team.lastActive', 'Last active'),
    sort: 'last_active_at',
    width: 136,
    stays: true,
    cell: (member) => <LastActive member={member} />,
  },
  {
    id: 'groups',
    label: text('ui-settings:team.groupsTitle', 'Groups'),
    width: 160,
    cell: ({ user_id }) => <GroupNames userId={user_id} />,
  },
  {
    id: 'email',
    label: text('ui-settings:team.email', 'Email'),
    width: 190,
    cell: ({ email }) => email && <Latin>{email}</Latin>,
  },
  {
    id: 'access_ends',
    label: text('ui-settings:team.accessEnds', 'Access ends'),
    sort: 'access_ends_at',
    width: 168,
    stays: true,
    cell: ({ access_ends_at }) => access_ends_at && <AccessEnd at={access_ends_at} />,
  },
]
