export const itemPriorities = ['high', 'medium', 'low'] as const
export const itemTypes = ['task', 'follow-up', 'decision'] as const

/** What came of a conversation: something to do, to ask about again, or agreed. */
export type LiveActionItem = {
  /** The key of its text. Items with the same one are the same. */
  id: string
  text: string
  /** A name as it was said. */
  assignee: string | null
  priority: (typeof itemPriorities)[number]
  /** A day, or words for one. */
  dueDate: string | null
  type: (typeof itemTypes)[number]
}

/** What came of a talk, and what became of it since. */
export type StoredActionItem = LiveActionItem & {
  completed?: boolean
  taskId?: string | null
  assigneeId?: string | null
  projectId?: string | null
  projectName?: string | null
}

/** What was found in the words, before it is compared with what is known. */
export type ExtractedItem = { text: string } & {
  [field in 'assignee' | 'priority' | 'dueDate' | 'type']?: string | null
}
