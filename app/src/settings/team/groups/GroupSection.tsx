/*
 * Renders one group as a section that folds: a header row with its name, avatars and a menu, and
 * below it, while open, the people of the group with a picker to add more. The parent holds
 * whether it is open and decides what editing and deleting do, while changes to people and roles
 * go straight to the mutations of useGroupChanges. The workspace's members are split once into
 * those inside the group and those outside; the first half feeds the avatars and rows, the second
 * the picker.
 */
import { Ellipsis, Pencil, Trash2 } from 'lucide-react'
import { useId, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ColorDot } from '~/shared/people/roles/ColorDot'
import type { Member } from '~/packages/core/people/membersData'
import { AvatarStack } from '~/shared/ui/AvatarStack'
import { FoldMark } from '~/shared/ui/FoldMark'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { useRowsInView } from '~/shared/ui/useRowsInView'
import { GroupMemberRow } from './GroupMemberRow'
import type { TeamGroup } from './groupsData'
import { useGroupChanges } from './useGroupChanges'

type Props = {
  group: TeamGroup
  members: Member[]
  isOpen: boolean
  onToggle: () => void
  onEdit: () => void
  onDelete: () => void
}

/** A group, which opens to its people. */
export function GroupSection({ group, members, isOpen, onToggle, onEdit, onDelete }: Props) {
  const { t } = useTranslation('ui-settings')
  const { changePeople, changeRole } = useGroupChanges()
  // Ties the header button to the panel through aria-controls. useId keeps the value distinct for
  // each section on the page.
  const id = useId()
  const list = useRef<HTMLDivElement>(null)
  const { id: groupId, name, description, color, people } = group
  // Serves both as the test of who belongs to the group and as the lookup for each row's role,
  // without scanning the people again for every member.
  const roles = new Map(people.map(({ user_id, role }) => [user_id, role]))
  // Filtering the members, not the group's people, keeps the order of the member list and leaves
  // out anybody in the group who has no entry there, since a row needs a name and a picture.
  const here = members.filter(({ user_id }) => roles.has(user_id))
  const others = members.filter(({ user_id }) => !roles.has(user_id))
  // The list element exists only while the section is open, so the count is 0 until then. Only the
  // slice from first to end is rendered, worked out for rows of 48 each, so a change to the height
  // of a row has to be made here as well.
  const { first, end, style } = useRowsInView({ scroller: list, count: isOpen ? here.length : 0, rowHeight: 48 })
  // Changes one person in this group only. No `from` is passed, so somebody added here also stays
  // in the other groups they belong to.
  const change = (userId: string, adds: boolean) =>
    changePeople.mutate({ groupIds: [groupId], userIds: [userId], adds })
  return (
    <section className="border-b">
      <div className="flex min-h-14 items-center gap-3 py-2">
        <button
          type="button"
          aria-expanded={isOpen}
          aria-controls={id}
          onClick={onToggle}
          className="ring-inset-focus flex min-w-0 flex-1 items-center gap-3 rounded-sm py-1 text-start text-sm"
        >
          <FoldMark isOpen={isOpen} />
          <ColorDot color={color} />
          <span className="min-w-0">
            <span className="block truncate font-medium">{name}</span>
            {description && <span className="block truncate text-xs text-muted-foreground">{description}</span>}
          </span>
        </button>
        <AvatarStack
          people={here.map(({ user_id, display_name, avatar_url }) => ({
            id: user_id,
            name: display_name,
            url: avatar_url,
          }))}
        />
        <DropdownMenu
          align="end"
          trigger={
            <IconButton size="sm" icon={Ellipsis} label={t('team.actionsFor', 'Actions for {{name}}', { name })} />
          }
          entries={[
            { label: t('team.groups.edit', 'Edit group'), icon: Pencil, onSelect: onEdit },
            { label: t('team.groups.delete', 'Delete group'), icon: Trash2, danger: true, onSelect: onDelete },
          ]}
        />
      </div>
      {isOpen && (
        <div id={id} className="pb-4 sm:ps-14">
          <div ref={list}>
            <ul style={style}>
              {here.slice(first, end).map((member) => (
                <GroupMemberRow
                  key={member.user_id}
                  member={member}
                  role={roles.get(member.user_id) ?? 'member'}
                  onRole={(role) => changeRole.mutate({ group_id: groupId, user_id: member.user_id, role })}
                  onRemove={() => change(member.user_id, false)}
                />
              ))}
            </ul>
          </div>
          <div className="mt-2 max-w-72">
            <PersonPicker
              hideLabel
              label={t('team.groups.addTo', 'Add somebody to {{name}}', { name })}
              placeholder={t('team.groups.addSomebody', 'Add somebody')}
              people={others.map(({ user_id, display_name, avatar_url }) => ({
                id: user_id,
                name: display_name,
                url: avatar_url,
              }))}
              value={null}
              onChange={(userId) => userId && change(userId, true)}
            />
          </div>
        </div>
      )}
    </section>
  )
}
