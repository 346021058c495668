import { useState } from 'react'
import type { MailTask } from './mailTasks'

/** The task that is being written or changed. A new one comes first. */
export function useEditedTask(tasks: MailTask[]) {
  const [edited, setEdited] = useState<{ task: MailTask; isNew: boolean }>()
  return {
    edited,
    add: (start: Partial<MailTask> = {}) => {
      const first = tasks.find(({ completed }) => !completed)
      const task = {
        id: crypto.randomUUID(),
        title: '',
        description: null,
        completed: false,
        dueDate: null,
        priority: null,
        linkedEmailId: null,
        mailboxId: null,
        sortOrder: (first?.sortOrder ?? 1) - 1,
        ...start,
      }
      setEdited({ isNew: true, task })
    },
    edit: (task: MailTask) => setEdited({ task, isNew: false }),
    close: () => setEdited(undefined),
  }
}
