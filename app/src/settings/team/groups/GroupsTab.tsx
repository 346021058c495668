/*
 * Shows the workspace's groups beside the people of the chosen one, and lets people be dragged
 * between them. The `group` query parameter decides what is shown: it is resolved to a place, the
 * place picks the people, and the links in the navigation rewrite the parameter. Drops and the
 * removal of people go through useGroupMoves, whose `from` and `to` are such places, while
 * creating and editing happen in a dialog kept in local state. GroupPeople is keyed by the place,
 * so its own state starts afresh when another place is opened.
 */
import { Pencil, Plus, Trash2, UserRoundX, UsersRound } from 'lucide-react'
import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { ColorDot } from '~/shared/people/roles/ColorDot'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { GroupDialog } from './GroupDialog'
import { GroupPeople } from './GroupPeople'
import { type GroupPlace, peopleAt } from './groupPlaces'
import type { TeamGroup } from './groupsData'
import { GroupTarget } from './GroupTarget'
import { useGroupChanges } from './useGroupChanges'
import { useGroupMoves } from './useGroupMoves'
import { useLedGroups } from './useLedGroups'
import { useTeamGroups } from './useTeamGroups'

/** The groups of the workspace, with their people and who runs them. */
export function GroupsTab() {
  const { t } = useTranslation('ui-settings')
  const groups = useTeamGroups()
  const { members } = useWorkspaceMembers()
  const { remove } = useGroupChanges()
  const { isAdministrator, leads } = useLedGroups()
  const move = useGroupMoves()
  const [params] = useSearchParams()
  // Undefined keeps the dialog closed, 'new' opens it without a group, and a group opens it for
  // editing that one.
  const [edited, setEdited] = useState<TeamGroup | 'new'>()

  const asked = params.get('group')
  const group = groups.find(({ id }) => id === asked)
  // An id in the address that matches no group, such as one that has been deleted, falls back to
  // everybody.
  const place: GroupPlace = group?.id ?? (asked === 'none' ? 'none' : 'all')
  // Works on a copy of the parameters, so any others in the address survive. Everybody is the
  // place without a parameter: from ?group=none, the link to 'all' drops `group` altogether.
  const hrefOf = (next: GroupPlace) => {
    const address = new URLSearchParams(params)
    if (next === 'all') address.delete('group')
    else address.set('group', next)
    return `?${address}`
  }
  // Inside a group it takes leading that very group; among everybody, or those in no group,
  // leading at least one group is enough, as people can be brought there.
  const leadsHere = group ? leads(group) : groups.some(leads)
  const people = peopleAt(place, members, groups)
  // Nothing is deleted until the question is confirmed.
  const deleteGroup = async ({ id, name }: TeamGroup) => {
    const isSure = await askToConfirm({
      title: t('team.groups.deleteTitle', 'Delete {{name}}?', { name }),
      text: t(
        'team.groups.deleteText',
        'Its people stay on the team. They lose access to what was shared only with this group.',
      ),
      action: t('team.groups.delete', 'Delete group'),
    })
    if (isSure) remove.mutate(id)
  }
  // False for anybody but administrators, which React renders as nothing and which also leaves out
  // the wrapper in the navigation.
  const create = isAdministrator && (
    <Button icon={Plus} onClick={() => setEdited('new')}>
      {t('team.groups.new', 'New Group')}
    </Button>
  )
  // Both returns below render it. Without it beside the empty state, the button there could not
  // open the dialog for the first group.
  const dialog = edited && (
    <GroupDialog group={edited === 'new' ? undefined : edited} onClose={() => setEdited(undefined)} />
  )
  // This return has to stay below all hooks, because the number of groups can change between
  // renders.
  if (groups.length === 0)
    return (
      <>
        <EmptyState
          icon={UsersRound}
          title={t('team.groups.none', 'No groups yet')}
          text={t('team.groups.noneText', 'Share things with a whole group at once, whoever joins it later')}
          actions={create}
        />
        {dialog}
      </>
    )
  // Defined only inside a group that the person leads, so 'In no group' accepts drops only from
  // there. It also decides what a drop on another group means: from a led group 'sales' onto
  // 'shop' it is move(ids, 'sales', 'shop'), which takes people out of 'sales'; from a group led
  // by somebody else it is move(ids, 'all', 'shop'), which only adds them.
  const takeOut = group && leads(group) ? (userIds: string[]) => move(userIds, place, 'none') : undefined
  return (
    <div className="grid max-w-page items-start gap-x-8 gap-y-4 md:grid-cols-[14rem_minmax(0,1fr)]">
      <nav aria-label={t('team.groupsTitle', 'Groups')} className="grid grid-cols-1 gap-3 md:sticky md:top-0">
        <ul className="flex gap-1 overflow-x-auto max-md:-mx-4 max-md:px-4 max-md:[scrollbar-width:none] md:flex-col">
          <GroupTarget
            href={hrefOf('all')}
            name={t('team.groups.everybody', 'Everybody')}
            mark={<UsersRound size={16} aria-hidden />}
            count={members.length}
            isCurrent={place === 'all'}
          />
          <GroupTarget
            href={hrefOf('none')}
            name={t('team.groups.inNone', 'In no group')}
            mark={<UserRoundX size={16} aria-hidden />}
            count={peopleAt('none', members, groups).length}
            isCurrent={place === 'none'}
            onDrop={takeOut}
          />
          {groups.map((one) => (
            <GroupTarget
              key={one.id}
              href={hrefOf(one.id)}
              name={one.name}
              mark={<ColorDot color={one.color} />}
              count={peopleAt(one.id, members, groups).length}
              isCurrent={one.id === place}
              // Out of a group that somebody else runs people are not taken: they join the other one.
              onDrop={leads(one) ? (userIds) => move(userIds, takeOut ? place : 'all', one.id) : undefined}
            />
          ))}
        </ul>
        {create && <div>{create}</div>}
      </nav>
      <section aria-label={group?.name ?? t('team.groups.everybody', 'Everybody')} className="min-w-0">
        {group && (
          <div className="flex items-start gap-2 pb-3">
            <div className="min-w-0 flex-1">
              <h2 className="heading truncate text-lg">{group.name}</h2>
              {group.description && <p className="text-sm text-muted-foreground">{group.description}</p>}
            </div>
            {isAdministrator && (
              <MoreMenu
                label={t('team.actionsFor', 'Actions for {{name}}', group)}
                entries={[
                  { label: t('team.groups.edit', 'Edit group'), icon: Pencil, onSelect: () => setEdited(group) },
                  {
                    label: t('team.groups.delete', 'Delete group'),
                    icon: Trash2,
                    danger: true,
                    onSelect: () => void deleteGroup(group),
                  },
                ]}
              />
            )}
          </div>
        )}
        <GroupPeople
          key={place}
          group={group}
          people={people}
          others={members.filter((member) => !people.includes(member))}
          canMove={leadsHere}
          onTakeOut={(userIds) => takeOut?.(userIds)}
        />
      </section>
      {dialog}
    </div>
  )
}
