import { holdsWords } from '~/shared/ui/optionSearch'
import { UserMinus, UsersRound } from 'lucide-react'
import { useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { GroupsDialog } from '~/app/src/settings/team/members/GroupsDialog'
import { memberHref } from '~/app/src/settings/team/members/members'
import { HeldRole } from '~/app/src/settings/team/roles/HeldRole'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { groupRoleLabels, type GroupRole } from '~/packages/core/people/groups'
import type { Member } from '~/packages/core/people/membersData'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { SearchField } from '~/shared/ui/SearchField'
import { SelectionBar } from '~/shared/ui/SelectionBar'
import { Tag } from '~/shared/ui/Tag'
import { useMultiSelection } from '~/shared/ui/useMultiSelection'
import { useRowsInView } from '~/shared/ui/useRowsInView'
import { dragMembers } from './draggedMembers'
import { GroupNames } from './GroupNames'
import type { TeamGroup } from './groupsData'
import { useGroupChanges } from './useGroupChanges'
import { WorkspaceGroupMemberRow } from './WorkspaceGroupMemberRow'

type Props = {
  /** Left out where the list is not that of a group. */
  group?: TeamGroup
  people: Member[]
  /** Those who can still join the group. */
  others: Member[]
  /** The person may say who belongs here, or to one of the groups. */
  canMove: boolean
  onTakeOut: (userIds: string[]) => void
}

const roles = Object.keys(groupRoleLabels) as GroupRole[]

/** The people of a group, or of the team, of whom several can be chosen and dragged to another group. */
export function GroupPeople({ group, people, others, canMove, onTakeOut }: Props) {
  const { t } = useTranslation('ui-settings')
  const navigate = useNavigate()
  const opensMembers = useModuleAccess().canAccess('members', 'manage')
  const { changePeople, changeRole } = useGroupChanges()
  const [search, setSearch] = useState('')
  const [isAsking, setAsking] = useState(false)
  const found = people.filter(({ display_name }) => holdsWords(display_name, search))
  const ids = found.map(({ user_id }) => user_id)
  const chosen = useMultiSelection(group?.id ?? 'all')
  const chosenPeople = people.filter(({ user_id }) => chosen.isSelected(user_id))
  const list = useRef<HTMLDivElement>(null)
  const { first, end, style } = useRowsInView({ scroller: list, count: found.length, rowHeight: 48 })
  const roleOf = (userId: string) => group?.people.find(({ user_id }) => user_id === userId)?.role ?? 'member'
  const wordsOf = (role: GroupRole) => t(groupRoleLabels[role].key, groupRoleLabels[role].english)
  const picked = ({ user_id, display_name, avatar_url }: Member) => ({
    id: user_id,
    name: display_name,
    url: avatar_url,
  })
  const takeOut = (userIds: string[]) => {
    onTakeOut(userIds)
    chosen.deselectAll()
  }
  return (
    <>
      <div className="flex flex-wrap items-center gap-2 pb-3">
        <div className="min-w-40 flex-1 md:max-w-64">
          <SearchField size="sm" label={t('team.search', 'Search members')} value={search} onChange={setSearch} />
        </div>
        {group && canMove && (
          <div className="min-w-40 flex-1 md:max-w-64">
            <PersonPicker
              hideLabel
              label={t('team.groups.addTo', 'Add somebody to {{name}}', group)}
              placeholder={t('team.groups.addSomebody', 'Add somebody')}
              people={others.map(picked)}
              value={null}
              onChange={(id) => id && changePeople.mutate({ groupIds: [group.id], userIds: [id], adds: true })}
            />
          </div>
        )}
      </div>
      {found.length === 0 && (
        <p className="border-t py-8 text-center text-sm text-muted-foreground">
          {search ? t('team.noMatch', 'No members match') : t('team.groups.nobody', 'Nobody is here yet')}
        </p>
      )}
      <div ref={list}>
        <ul style={style} className={found.length > 0 ? 'border-t' : undefined}>
          {found.slice(first, end).map((member) => {
            const { user_id: id, display_name: name, avatar_url } = member
            return (
              <WorkspaceGroupMemberRow
                key={id}
                displayName={name}
                avatarUrl={avatar_url}
                role={group ? <Tag>{wordsOf(roleOf(id))}</Tag> : <HeldRole held={member} />}
                onOpen={opensMembers ? () => void navigate(memberHref(id)) : undefined}
                choice={
                  canMove
                    ? {
                        isSelected: chosen.isSelected(id),
                        onToggle: (isRange) =>
                          isRange
                            ? chosen.handleClick(id, { shiftKey: true, ctrlKey: false, metaKey: false }, ids)
                            : chosen.toggle(id),
                        onDrag: (event) =>
                          dragMembers(event.dataTransfer, chosen.isSelected(id) ? chosen.selectedArray : [id]),
                      }
                    : undefined
                }
              >
                {!group && (
                  <span className="hidden max-w-1/2 min-w-0 text-muted-foreground sm:block">
                    <GroupNames userId={id} />
                  </span>
                )}
                {group && canMove && (
                  <MoreMenu
                    size="sm"
                    label={t('team.actionsFor', 'Actions for {{name}}', { name })}
                    entries={[
                      ...roles.map((role) => ({
                        label: wordsOf(role),
                        checked: role === roleOf(id),
                        onSelect: () =>
                          role !== roleOf(id) && changeRole.mutate({ group_id: group.id, user_id: id, role }),
                      })),
                      'line',
                      {
                        label: t('team.groups.takeOut', 'Remove from group'),
                        icon: UserMinus,
                        danger: true,
                        onSelect: () => takeOut([id]),
                      },
                    ]}
                  />
                )}
              </WorkspaceGroupMemberRow>
            )
          })}
        </ul>
      </div>
      {chosenPeople.length > 0 && (
        <SelectionBar
          count={chosenPeople.length}
          onClear={chosen.deselectAll}
          actions={[
            { label: t('team.bulk.groups', 'Groups'), icon: UsersRound, onSelect: () => setAsking(true) },
            ...(group
              ? [
                  {
                    label: t('team.groups.takeOut', 'Remove from group'),
                    icon: UserMinus,
                    onSelect: () => takeOut(chosenPeople.map(({ user_id }) => user_id)),
                  },
                ]
              : []),
          ]}
        />
      )}
      {isAsking && (
        <GroupsDialog
          members={chosenPeople}
          isSaving={changePeople.isPending}
          onSave={(groupIds, adds) =>
            changePeople.mutate(
              { groupIds, userIds: chosenPeople.map(({ user_id }) => user_id), adds },
              {
                onSuccess: () => {
                  setAsking(false)
                  chosen.deselectAll()
                },
              },
            )
          }
          onClose={() => setAsking(false)}
        />
      )}
    </>
  )
}
