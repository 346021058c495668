import { text, type Text } from '~/packages/core/text'
import type { DebugReport } from './debugReport'

/** What somebody came for. */
export type FeedbackMode = 'feedback' | 'support' | 'feature-request'

/** Who answers: those who make the product, or the helpdesk of the own team. */
export type FeedbackPlace = 'product' | 'team'

/** What a report is about; each workspace may offer fewer. */
export const feedbackTypes: Record<string, Text> = {
  bug: text('feedback:types.bug', 'Problem'),
  idea: text('feedback:types.idea', 'Idea'),
  question: text('feedback:types.question', 'Question'),
}

export const ticketPriorities = {
  low: text('feedback:priorities.low', 'Low'),
  medium: text('feedback:priorities.medium', 'Medium'),
  high: text('feedback:priorities.high', 'High'),
  urgent: text('feedback:priorities.urgent', 'Urgent'),
}
export type TicketPriority = keyof typeof ticketPriorities

export type SupportAttachments = {
  screenshotDataUrl?: string
  recordingBlob?: Blob
  debugReport?: DebugReport
  files?: File[]
}

export type SupportTicketRequest = {
  type: 'support' | 'feature_request' | 'feedback'
  feedbackType: string
  subject: string
  description: string
  priority?: TicketPriority
  attachments?: SupportAttachments
}

export type FilledForm = {
  mode: FeedbackMode
  type: string
  /** The name of the type in the person's language. */
  label?: string
  subject: string
  description: string
  priority?: TicketPriority
}

/** The ticket that a filled form makes. */
export function supportRequestOf({ mode, type, label, priority, ...form }: FilledForm): SupportTicketRequest {
  const description = form.description.trim()
  const subject = form.subject.trim() || description.slice(0, 80) || `Feedback — ${mode}`
  const request = { type: 'support' as const, feedbackType: type, subject, description }
  if (mode === 'feature-request') return { ...request, type: 'feature_request' }
  if (mode === 'feedback' && type === 'bug') return { ...request, type: 'feedback', ...(priority && { priority }) }
  const mark = mode === 'support' && type !== 'general' ? label || type : mode === 'feedback' && label
  return mark ? { ...request, subject: `[${mark}] ${subject}` } : request
}

/** The attachments, without those that are missing; nothing at all when none is left. */
export function attachmentsOf({ files, ...others }: SupportAttachments): SupportAttachments | undefined {
  const given = { ...others, files: files?.length ? files : undefined }
  const kept = Object.entries(given).filter(([, value]) => value !== undefined)
  return kept.length > 0 ? Object.fromEntries(kept) : undefined
}

/** Pictures come from the clipboard without a name, or all with the same. */
export function namedPaste(file: File, now: Date): File {
  if (file.name && file.name !== 'image.png') return file
  const kind = /\/([^;]+)/.exec(file.type)?.[1] ?? 'png'
  return new File([file], `pasted-${now.getTime()}.${kind}`, { type: file.type })
}
