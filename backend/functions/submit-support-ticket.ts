/*
 * Checks a ticket sent by a person or an error panel, fills in what is left out and hands it to
 * fileTicket. Only the subject is required; a subject of spaces is trimmed to nothing and refused.
 */
import * as v from 'valibot'
import { edgeFunction } from '~/backend/server/functions/edgeFunction'
import { fileTicket } from './tickets/fileTicket'

const request = v.object({
  subject: v.pipe(v.string(), v.trim(), v.nonEmpty()),
  comment: v.optional(v.string(), ''),
  type: v.optional(v.string(), 'support'),
  priority: v.optional(v.picklist(['low', 'medium', 'high', 'urgent']), 'medium'),
  user_locale: v.optional(v.string()),
  session_info: v.optional(v.object({ page_url: v.optional(v.string()), user_agent: v.optional(v.string()) }), {}),
})

/** What people ask, wish or report about the product, and the failures that error panels report for them. */
export default edgeFunction(async (call) => {
  // A body that is not JSON becomes undefined and fails the check, so it gets the same 400 as a
  // missing subject.
  const body = v.safeParse(request, await call.request.json().catch(() => undefined))
  if (!body.success) return Response.json({ message: 'The ticket needs a subject' }, { status: 400 })
  const { subject, comment, type, priority, user_locale, session_info } = body.output
  return fileTicket(call, {
    subject,
    description: comment,
    priority,
    category: type === 'live_bug' ? 'automated_error' : type,
    details: { ...session_info, locale: user_locale },
  })
})
