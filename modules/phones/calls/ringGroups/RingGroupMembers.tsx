/*
 * Lists the members of a ring group and hands a changed list to its parent when somebody is moved,
 * removed or ticked for a text. It keeps no copy of the list: the parent has to pass the new one
 * back before the change is seen. The place of a member, its user id or number, serves as React
 * key, as sortable id and as the item that is moved, and these have to agree for dragging to work.
 */
import { move } from '@dnd-kit/helpers'
import { useSortable } from '@dnd-kit/react/sortable'
import { GripVertical, Phone, X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { Person } from '~/shared/people/Person'
import { Checkbox } from '~/shared/ui/Checkbox'
import { classes } from '~/shared/ui/classes'
import { DragArea } from '~/shared/ui/DragArea'
import { IconButton } from '~/shared/ui/IconButton'
import { placeOf } from './ringGroup'
import type { KeptMember } from './ringGroupsData'

type Props = {
  members: KeptMember[]
  onChange: (members: KeptMember[]) => void
  /** It rings with one after another: they can be pulled. */
  isInOrder: boolean
}

/** Who belongs to a group, and who of them gets a text about missed calls. */
export function RingGroupMembers({ members, onChange, isInOrder }: Props) {
  const { t } = useTranslation('comms')
  return (
    <DragArea
      onDragEnd={(event) => {
        // A drag that was broken off must leave the order as it was.
        if (event.canceled) return
        // Moves the places, not the members. With places A, B, C and C pulled to the front, this
        // gives C, A, B.
        const next = move(members.map(placeOf), event)
        // Turns the places back into members, so that their other settings come along. A place
        // must occur once, as find takes the first that matches.
        onChange(next.flatMap((place) => members.find((member) => placeOf(member) === place) ?? []))
      }}
    >
      <ul aria-label={t('ringGroup.members', 'Who it rings')} className="divide-y border-y text-sm">
        {members.map((member, index) => (
          <MemberRow
            key={placeOf(member)}
            member={member}
            index={index}
            isFixed={!isInOrder}
            onText={(notify_sms) => onChange(members.map((one) => (one === member ? { ...member, notify_sms } : one)))}
            onRemove={() => onChange(members.filter((one) => one !== member))}
          />
        ))}
      </ul>
    </DragArea>
  )
}

type RowProps = {
  member: KeptMember
  index: number
  isFixed: boolean
  onText: (isTold: boolean) => void
  onRemove: () => void
}

function MemberRow({ member, index, isFixed, onText, onRemove }: RowProps) {
  const { t } = useTranslation('comms')
  const { members } = useWorkspaceMembers()
  // When all ring at once the order means nothing, so sorting is off and the row has neither ref
  // nor handle.
  const { ref, handleRef, isDragging } = useSortable({ id: placeOf(member), index, disabled: isFixed })
  const { member_user_id, member_e164, notify_sms } = member
  // Used in the labels of the buttons. It is empty for a colleague who is not among the loaded
  // members.
  const name = member_e164 ?? members.find(({ user_id }) => user_id === member_user_id)?.display_name ?? ''
  return (
    <li
      ref={isFixed ? undefined : ref}
      className={classes('flex items-center gap-2 bg-popover py-2', isDragging && 'opacity-40')}
    >
      {!isFixed && (
        <button
          ref={handleRef}
          type="button"
          aria-label={t('ringGroup.move', 'Move {{name}}', { name })}
          className="flex h-8 w-5 shrink-0 cursor-grab touch-none items-center justify-center text-subtle-foreground"
        >
          <GripVertical size={16} aria-hidden />
        </button>
      )}
      <span className="min-w-0 flex-1">
        {member_e164 ? (
          <span className="inline-flex items-center gap-2">
            <Phone size={16} className="w-5 text-subtle-foreground" aria-hidden />
            <bdi className="tnum">{member_e164}</bdi>
          </span>
        ) : (
          <Person id={member_user_id} />
        )}
      </span>
      <Checkbox label={t('ringGroup.text', 'SMS if missed')} value={notify_sms} onChange={onText} />
      <IconButton icon={X} size="sm" label={t('ringGroup.remove', 'Remove {{name}}', { name })} onClick={onRemove} />
    </li>
  )
}
