import { CircleCheck } from 'lucide-react'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { text } from '~/packages/core/text'
import type { NewRecordProps } from '~/shared/nav/feature'
import { reopenNewRecord } from '~/shared/nav/newRecord'
import type { TaskDraft } from './taskDraft'

const TaskDialog = lazyWithRetry(async () => (await import('./TaskDialog')).TaskDialog)

/** Shows the dialog with all that was typed, over whatever page the person is on by then. */
export function reopenTask(draft: TaskDraft) {
  reopenNewRecord({
    order: 0,
    label: text('nav:task', 'Task'),
    action: text('nav:newTask', 'New Task'),
    icon: CircleCheck,
    href: '/essentials/flow/projects/all',
    Dialog: ({ onClose, onCreated }: NewRecordProps) => (
      <TaskDialog projectId={null} draft={draft} onClose={onClose} onSaved={onCreated} />
    ),
  })
}
