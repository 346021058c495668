/*
 * Makes a participant's video tile sortable. The sortable hook gets the person's id and place and
 * gives back the refs and drag states that the markup uses; the new order itself is not kept here.
 */
import { useSortable } from '@dnd-kit/react/sortable'
import { GripVertical } from 'lucide-react'
import type { Peer } from '~/modules/meetings/services/call/callState'
import { classes } from '~/shared/ui/classes'
import { MeetingVideoTile } from './MeetingVideoTile'

type Props = {
  participant: Peer
  index: number
  isSelf: boolean
  isSpeaking: boolean
  avatarUrl?: string | null
}

/** A person's tile, which can be carried to another place. */
export function DraggableParticipantTile({ participant, index, isSelf, isSpeaking, avatarUrl }: Props) {
  // `index` has to be the tile's current place in the list. `ref` marks the whole item,
  // `handleRef` the area that can be grabbed.
  const { ref, handleRef, isDragging, isDropTarget } = useSortable({ id: participant.id, index })
  // The tile being carried fades and gets no ring, even while it is its own drop target.
  return (
    <li
      ref={ref}
      className={classes(
        'group/tile relative aspect-video rounded-lg',
        isDragging && 'z-sticky scale-95 opacity-40',
        isDropTarget && !isDragging && 'ring-2 ring-primary',
      )}
    >
      <div ref={handleRef} className="size-full cursor-grab touch-none rounded-lg">
        <MeetingVideoTile participant={participant} color={null} face={avatarUrl} isSmall {...{ isSelf, isSpeaking }} />
      </div>
      <GripVertical
        size={16}
        className="pointer-events-none absolute start-1.5 top-1.5 text-white opacity-0 drop-shadow-sm group-hover/tile:opacity-100"
        aria-hidden
      />
    </li>
  )
}
