import { useUserId } from '~/packages/core/identity/useUserId'
import type { NewRecordProps } from '~/shared/nav/feature'
import { useToday } from '~/shared/ui/useToday'
import { TaskDialog } from './TaskDialog'

/** A task from any page, one's own and for today unless the person says otherwise. */
export function NewTaskDialog({ onClose, onCreated }: NewRecordProps) {
  const today = useToday()
  const userId = useUserId()
  return <TaskDialog projectId={null} start={{ people: [userId], day: today }} onClose={onClose} onSaved={onCreated} />
}
