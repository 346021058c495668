import { Crown, Ellipsis, UserMinus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { memberHref } from '~/app/src/settings/team/members/members'
import { HeldRole } from '~/app/src/settings/team/roles/HeldRole'
import { groupRoleLabels, type GroupRole } from '~/packages/core/people/groups'
import type { Member } from '~/packages/core/people/membersData'
import { Avatar } from '~/shared/ui/Avatar'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { RecordLink } from '~/shared/ui/RecordLink'
import { Tag } from '~/shared/ui/Tag'

type Props = { member: Member; role: GroupRole; onRole: (role: GroupRole) => void; onRemove: () => void }

const roles = Object.keys(groupRoleLabels) as GroupRole[]

export function GroupMemberRow({ member, role, onRole, onRemove }: Props) {
  const { t } = useTranslation('ui-settings')
  const { display_name: name, email, user_id, avatar_url } = member
  const wordsOf = (one: GroupRole) => t(groupRoleLabels[one].key, groupRoleLabels[one].english)
  return (
    <li className="flex h-12 items-center gap-3 border-b text-sm last:border-0">
      <Avatar name={name} url={avatar_url} />
      <div className="min-w-0 flex-1">
        <p className="font-medium">
          <RecordLink name={name} href={memberHref(user_id)} hasMark={false} />
        </p>
        <p className="truncate text-xs text-muted-foreground">{email || user_id.slice(0, 8)}</p>
      </div>
      {role === 'admin' ? (
        <Tag color="amber">
          <Crown size={12} className="me-1 inline" aria-hidden />
          {wordsOf(role)}
        </Tag>
      ) : (
        role !== 'member' && <Tag>{wordsOf(role)}</Tag>
      )}
      <span className="hidden w-36 text-muted-foreground sm:block">
        <HeldRole held={member} />
      </span>
      <DropdownMenu
        align="end"
        trigger={
          <IconButton size="sm" icon={Ellipsis} label={t('team.actionsFor', 'Actions for {{name}}', { name })} />
        }
        entries={[
          ...roles.map((one) => ({
            label: wordsOf(one),
            checked: one === role,
            onSelect: () => one !== role && onRole(one),
          })),
          'line',
          {
            label: t('team.groups.takeOut', 'Take out of the group'),
            icon: UserMinus,
            danger: true,
            onSelect: onRemove,
          },
        ]}
      />
    </li>
  )
}
