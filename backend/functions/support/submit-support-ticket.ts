import * as v from 'valibot'
import { edgeFunction } from '~/backend/server/functions/edgeFunction'
import { fileTicket } from './tickets/fileTicket'
import { reportedFile } from './tickets/reportedFile'
import { readText } from '~/backend/server/readText'
import { withoutZeros } from '~/backend/server/withoutZeros'

const device = v.record(v.string(), v.union([v.string(), v.number(), v.boolean()]))

const request = v.object({
  subject: v.pipe(v.string(), v.trim(), v.nonEmpty()),
  comment: v.optional(v.string(), ''),
  type: v.optional(v.string(), 'support'),
  priority: v.optional(v.picklist(['low', 'medium', 'high', 'urgent']), 'medium'),
  user_locale: v.optional(v.string()),
  feedback_type: v.optional(v.string()),
  session_info: v.optional(
    v.object({
      page_url: v.optional(v.string()),
      user_agent: v.optional(v.string()),
      timezone: v.optional(v.string()),
      brand: v.optional(v.string()),
      platform: v.optional(v.string()),
      editor_mode: v.optional(v.string()),
      design_id: v.optional(v.string()),
    }),
    {},
  ),
  device: v.optional(device),
  attachments: v.optional(v.pipe(v.array(reportedFile), v.maxLength(30)), []),
})

/** What people ask, wish or report about the product, and the failures that error panels report for them. */
export default edgeFunction(async (call) => {
  const body = v.safeParse(
    v.pipe(v.string(), v.parseJson(), request),
    withoutZeros((await readText(call.request, 1_000_000)) ?? ''),
  )
  if (!body.success) return Response.json({ message: 'The ticket needs a subject' }, { status: 400 })
  const { subject, comment, type, priority, user_locale, feedback_type, session_info, device, attachments } =
    body.output
  return fileTicket(call, {
    subject,
    description: comment,
    priority,
    category: type === 'live_bug' ? 'automated_error' : type,
    details: { ...session_info, locale: user_locale, feedback_type, device: device && JSON.stringify(device) },
    attachments,
  })
})
