import * as v from 'valibot'
import { edgeFunction } from '~/backend/server/functions/edgeFunction'
import { fileTicket } from '~/backend/functions/support/tickets/fileTicket'
import { readText } from '~/backend/server/readText'
import { withoutZeros } from '~/backend/server/withoutZeros'

const request = v.object({
  subject: v.pipe(v.string(), v.trim(), v.nonEmpty()),
  description: v.optional(v.string(), ''),
  debugReport: v.optional(v.record(v.string(), v.unknown()), {}),
  metadata: v.optional(v.object({ url: v.optional(v.string()), userAgent: v.optional(v.string()) }), {}),
})

/** Takes the report of an application that could not start. Nobody is signed in then. */
export default edgeFunction(async (call) => {
  const body = v.safeParse(
    v.pipe(v.string(), v.parseJson(), request),
    withoutZeros((await readText(call.request, 1_000_000)) ?? ''),
  )
  if (!body.success) return Response.json({ message: 'The report needs a subject' }, { status: 400 })
  const { subject, description, debugReport, metadata } = body.output
  return fileTicket(call, {
    subject,
    description: `${description}\n\n${JSON.stringify(debugReport, null, 2)}`,
    priority: 'high',
    category: 'automated_error',
    details: { page_url: metadata.url, user_agent: metadata.userAgent },
  })
})
