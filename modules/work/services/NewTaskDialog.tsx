import { useUserId } from '~/packages/core/identity/useUserId'
import type { NewRecordProps } from '~/shared/nav/feature'
import { reopenNewRecord, useNewRecord } from '~/shared/nav/newRecord'
import { useToday } from '~/shared/ui/useToday'
import { TaskDialog } from './TaskDialog'
import type { TaskDraft } from './taskDraft'

type Props = NewRecordProps & { draft?: TaskDraft }

/** A task from any page, one's own and for today unless the person says otherwise. */
export function NewTaskDialog({ draft, onClose, onCreated }: Props) {
  const today = useToday()
  const userId = useUserId()
  const entry = useNewRecord()
  return (
    <TaskDialog
      projectId={null}
      start={{ people: [userId], day: today }}
      draft={draft}
      onClose={onClose}
      onSaved={onCreated}
      onReopen={(refused) => {
        const Dialog = (props: NewRecordProps) => <NewTaskDialog {...props} draft={refused} />
        reopenNewRecord(entry && { ...entry, Dialog })
      }}
    />
  )
}
