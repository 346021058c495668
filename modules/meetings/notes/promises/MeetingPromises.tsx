import { useMeetingPromises } from '~/modules/meetings/services/promises/meetingPromises'
import type { StoredActionItem } from '~/packages/core/meetings/actionItem'
import { PromiseRow } from './PromiseRow'

type Props = {
  meeting: { id: string; title: string }
  items: readonly (StoredActionItem & { recordingId?: string | null })[]
  /** The time of a series, if not the last one. */
  heldAt?: string
}

/** What was agreed in a meeting, recorded or not: to tick off, or to make tasks of. */
export function MeetingPromises({ meeting, items, heldAt }: Props) {
  const { note, change } = useMeetingPromises(meeting.id)
  return (
    <ul>
      {items.map(({ recordingId, ...item }) => (
        <PromiseRow
          key={item.id}
          item={item}
          recordingId={recordingId ?? undefined}
          recordingTitle={meeting.title}
          onChange={(changes) =>
            // What was only heard has no home yet.
            recordingId === undefined && !heldAt
              ? note.mutate({ ...item, ...changes })
              : change.mutate({ item: item.id, changes, heldAt })
          }
        />
      ))}
    </ul>
  )
}
