import { useQuery } from '@tanstack/react-query'
import { CalendarX2, Download, KeyRound, LogOut, UserMinus, Users, UsersRound } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useTeamGroups } from '~/app/src/settings/team/groups/useTeamGroups'
import { ColorDot } from '~/shared/people/roles/ColorDot'
import { HeldRole } from '~/app/src/settings/team/roles/HeldRole'
import { useRoleChoices } from '~/app/src/settings/team/roles/useRoleChoices'
import { useUserId } from '~/packages/core/identity/useUserId'
import { workspaceMembersQuery, type Member } from '~/packages/core/people/membersData'
import { usePresentPeople } from '~/packages/core/people/usePresentPeople'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { heldRole } from '~/packages/core/rights/heldRole'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { LiveAvailabilityCard } from '~/shared/people/LiveAvailabilityCard'
import { RemovalDialog } from '~/shared/people/RemovalDialog'
import { useReasonToStay } from '~/shared/people/useReasonToStay'
import { ListBar } from '~/shared/records/ListBar'
import { writeListState } from '~/shared/records/recordList'
import { RecordTable } from '~/shared/records/RecordTable'
import { useRecordList } from '~/shared/records/useRecordList'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Avatar } from '~/shared/ui/Avatar'
import { EmptyState } from '~/shared/ui/EmptyState'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { AccessEnd } from './AccessEnd'
import { GroupsDialog } from './GroupsDialog'
import { LastDayDialog } from './LastDayDialog'
import { memberColumns } from './memberColumns'
import { listedMembers, memberList } from './members'
import { MemberSheet } from './MemberSheet'
import { useBulkActions } from './useBulkActions'
import { useGivenRole } from './useGivenRole'

/** What is being asked about some members, and what to do once it is done. */
type Asked = { about: 'last day' | 'groups' | 'removal'; members: Member[]; done?: () => void }

/** Who belongs to the workspace, and as what. */
export function MembersTab() {
  const { t } = useTranslation('ui-settings')
  const { members } = useWorkspaceMembers()
  const present = usePresentPeople()
  const groups = useTeamGroups()
  const roles = useRoleChoices({ withOwner: true })
  const control = useRecordList(memberList)
  const { state, setFilter } = control
  const userId = useUserId()
  const { isOwner } = useUserRole()
  const { giveRole, dialog: groupsOfRole } = useGivenRole()
  const bulk = useBulkActions()
  const [asked, setAsked] = useState<Asked>()
  const close = () => setAsked(undefined)
  const reasonToStay = useReasonToStay(members.find(({ user_id }) => user_id === userId))

  const page = useQuery({
    ...workspaceMembersQuery(useWorkspaceId()),
    select: (everybody) => {
      const data = listedMembers(everybody, groups, state)
      return { data, totalCount: data.length, totalCountIsExact: true }
    },
  })
  const opened = members.find(({ user_id }) => user_id === state.filters.member?.[0])
  const hrefOf = (id: string) =>
    `${memberList.href}?${writeListState(memberList, { ...state, filters: { ...state.filters, member: [id] } })}`

  const menuOf = (member: Member): MenuEntry[] => {
    const isSelf = member.user_id === userId
    const held = heldRole(member)
    if (held === 'owner' && !isOwner) {
      return [{ label: t('team.ownerProtected', 'Only an owner can change another owner.'), disabled: true }]
    }
    return [
      !isSelf && {
        label: t('team.role', 'Role'),
        icon: UsersRound,
        entries: roles.flatMap(({ value, label, group = '' }, index) => [
          group !== roles[index - 1]?.group && { heading: group },
          {
            label,
            checked: value === held,
            onSelect: () => value !== held && void giveRole({ member, newRole: value, label }).catch(() => undefined),
          },
        ]),
      },
      !isSelf && {
        label: t('team.lastDay', 'Last day'),
        icon: CalendarX2,
        onSelect: () => setAsked({ about: 'last day', members: [member] }),
      },
      'line',
      isSelf && reasonToStay
        ? { ...reasonToStay, icon: LogOut, disabled: true }
        : {
            label: isSelf ? t('team.leaveWorkspace', 'Leave Workspace') : t('team.remove', 'Remove from workspace'),
            icon: isSelf ? LogOut : UserMinus,
            danger: true,
            onSelect: () => setAsked({ about: 'removal', members: [member] }),
          },
    ]
  }
  const finish = () => {
    asked?.done?.()
    close()
  }

  return (
    <>
      {groupsOfRole}
      <LiveAvailabilityCard
        members={members}
        present={present}
        maxHeight={44}
        onSelectMember={(id) => setFilter('member', [id])}
      />
      <ListBar
        control={control}
        searchLabel={t('team.search', 'Search members')}
        columns={memberColumns(hrefOf)}
        without={['member']}
        options={{
          role: roles,
          group: groups.map(({ id, name, color }) => ({ value: id, label: name, mark: <ColorDot color={color} /> })),
        }}
      />
      <RecordTable
        control={control}
        query={page}
        columns={memberColumns(hrefOf)}
        pageSize={members.length || 1}
        label={t('team.members', 'Members')}
        nameOf={(member) => member.display_name}
        listRow={(member) => ({
          href: hrefOf(member.user_id),
          mark: <Avatar name={member.display_name} url={member.avatar_url} size={36} />,
          title: member.display_name,
          detail: <HeldRole held={member} />,
          badge: member.access_ends_at && <AccessEnd at={member.access_ends_at} />,
        })}
        menuOf={menuOf}
        actionsFor={(chosen, clear) => [
          {
            label: t('team.bulk.groups', 'Groups'),
            icon: UsersRound,
            onSelect: () => setAsked({ about: 'groups', members: chosen, done: clear }),
          },
          {
            label: t('team.lastDay', 'Last day'),
            icon: CalendarX2,
            onSelect: () => setAsked({ about: 'last day', members: chosen, done: clear }),
          },
          {
            label: t('team.bulk.reset', 'Reset passwords'),
            icon: KeyRound,
            loading: bulk.resetPasswords.isPending,
            onSelect: async () => {
              const isSure = await askToConfirm({
                title: t('team.bulk.resetTitle', {
                  count: chosen.length,
                  defaultValue_one: 'Reset the password of {{count}} person?',
                  defaultValue_other: 'Reset the passwords of {{count}} people?',
                }),
                text: t('team.bulk.resetText', 'Each gets an email with a link to a new one.'),
                action: t('team.bulk.reset', 'Reset passwords'),
              })
              if (isSure) bulk.resetPasswords.mutate(chosen, { onSettled: clear })
            },
          },
          {
            label: t('team.bulk.export', 'Export'),
            icon: Download,
            onSelect: () => void bulk.exportMembersCsv(chosen),
          },
        ]}
        empty={<EmptyState icon={Users} title={t('team.nobody', 'Nobody here yet')} />}
        noMatch={t('team.noMatch', 'No members match')}
        failed={t('team.failed', 'The team could not be loaded')}
      />
      {opened && <MemberSheet key={opened.id} member={opened} onClose={() => setFilter('member', [])} />}
      {asked?.about === 'last day' && (
        <LastDayDialog
          members={asked.members}
          isSaving={bulk.endAccess.isPending}
          onSave={(endsAt) => bulk.endAccess.mutate({ members: asked.members, endsAt }, { onSuccess: finish })}
          onClose={close}
        />
      )}
      {asked?.about === 'groups' && (
        <GroupsDialog
          members={asked.members}
          isSaving={bulk.changeGroups.isPending}
          onSave={(groupIds, adds) =>
            bulk.changeGroups.mutate(
              { members: asked.members, groupIds, adds },
              { onSuccess: (isDone) => (isDone ? finish() : close()) },
            )
          }
          onClose={close}
        />
      )}
      {asked?.about === 'removal' && asked.members[0] && (
        <RemovalDialog member={asked.members[0]} isSelf={asked.members[0].user_id === userId} onClose={close} />
      )}
    </>
  )
}
