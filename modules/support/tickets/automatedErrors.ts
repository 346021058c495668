import type { SupportTicket } from '~/shared/tickets/ticket'
import { jsonObject } from '~/packages/db/jsonObject'

const reported =
  /^(err[_-]|error[:_]|exception[:_]|uncaught |\[error\]|[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$|[0-9a-f]{12,}$)/i

/** Whether a program wrote the ticket when something failed, and no person. */
export function isAutomatedErrorTicket({
  subject,
  category,
  custom_fields,
}: Pick<SupportTicket, 'subject' | 'category' | 'custom_fields'>): boolean {
  const { is_automated_error, source } = jsonObject(custom_fields)
  return (
    is_automated_error === true ||
    source === 'error_ingest' ||
    source === 'sentry' ||
    /automated_error/i.test(category ?? '') ||
    reported.test(subject.trim())
  )
}
