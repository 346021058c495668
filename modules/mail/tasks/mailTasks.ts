import type { Database } from '~/packages/db/database.types'

type Row = Database['public']['Tables']['mail_tasks']['Row'] & { mail?: { mailbox_id: string } | null }

export type TaskPriority = 'low' | 'medium' | 'high'

export type MailTask = {
  id: string
  title: string
  description: string | null
  completed: boolean
  dueDate: Date | null
  priority: TaskPriority | null
  linkedEmailId: string | null
  /** Where that lies, as long as the person reads it. */
  mailboxId: string | null
  sortOrder: number
}

export const taskOf = (row: Row): MailTask => ({
  id: row.id,
  title: row.title,
  description: row.description,
  completed: row.completed,
  dueDate: row.due_date ? new Date(row.due_date) : null,
  priority: row.priority as TaskPriority | null,
  linkedEmailId: row.linked_email_id,
  mailboxId: row.mail?.mailbox_id ?? null,
  sortOrder: row.sort_order,
})

export type TaskChanges = Partial<Omit<MailTask, 'id' | 'mailboxId'>>

/** The columns that a change names. What may be empty is emptied by being named without a value; all else is left as it is. */
export function columnsOf(changes: TaskChanges) {
  const { title, completed, sortOrder } = changes
  return {
    ...(title !== undefined && { title }),
    ...(completed !== undefined && { completed }),
    ...(sortOrder !== undefined && { sort_order: sortOrder }),
    ...('description' in changes && { description: changes.description ?? null }),
    ...('dueDate' in changes && { due_date: changes.dueDate?.toISOString() ?? null }),
    ...('priority' in changes && { priority: changes.priority ?? null }),
    ...('linkedEmailId' in changes && { linked_email_id: changes.linkedEmailId ?? null }),
  }
}
