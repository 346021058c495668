import { browserZone } from '~/packages/core/calendar/zonedTime'
import type { ProjectTask } from '~/shared/flow/tasks/projectTask'
import type { Option } from '~/shared/ui/options'
import type { FieldValue } from './CustomFieldInput'

/** What was typed, as it comes back after a refused save. */
export type TaskDraft = {
  id: string
  project: string | null
  title: string
  people: string[]
  groups: string[]
  day: string | null
  time: string | null
  zone: string
  status: string | null
  description: string
  priority: string
  approver: string | null
  tags: string[]
  reminders_enabled: boolean
  notify_email_enabled: boolean
  is_private: boolean
  fields: Record<string, FieldValue>
  contact: Option | null
  company: Option | null
  deal: Option | null
  /** A file or a page. */
  content: Option | null
  blockers: Option[]
  /** The request of which the task is made. */
  request: Option | null
  /** The record on whose page it is made, such as a deal. */
  owner: Partial<ProjectTask> | null
}

export const emptyDraft = (project: string | null): TaskDraft => ({
  id: crypto.randomUUID(),
  project,
  title: '',
  people: [],
  groups: [],
  day: null,
  time: null,
  zone: browserZone(),
  status: null,
  description: '',
  priority: 'medium',
  approver: null,
  tags: [],
  reminders_enabled: false,
  notify_email_enabled: false,
  is_private: false,
  fields: {},
  contact: null,
  company: null,
  deal: null,
  content: null,
  blockers: [],
  request: null,
  owner: null,
})
