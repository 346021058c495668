/*
 * Takes the final answer to a document behind a link, either a signature with its field values or
 * a refusal with a reason. The link is opened first, then the body is read, and `finish` works out
 * the state of the request before it writes anything. Both answers change the status and are told
 * through `tell`; a signature also queues the job `finish-signable`.
 */
import * as v from 'valibot'
import { checkAnswers, checkPictures } from '~/backend/functions/legal/signing/checkAnswers'
import type { Sql } from '~/backend/server/database/database'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { runLater } from '~/backend/server/jobs/runLater'
import { openLink, perMinute, type OpenLink } from '~/backend/server/links/openLink'
import { openFields, readSignable } from '~/packages/core/knowledge/signableDocument'
import type { SignableState } from '~/packages/core/signing/openedSignable'
import {
  isAddressProven,
  readSignableRequest,
  signableStateOf,
  type StoredRequest,
} from './signables/readSignableRequest'

const tries = perMinute(30)
/**
 * A missing proof passes validation, because the state of the request decides whether one is
 * needed.
 */
const proof = v.optional(v.nullable(v.string()))

const body = v.variant('action', [
  v.object({
    action: v.literal('sign'),
    proof,
    /** By the keys of the fields. */
    answers: v.record(v.string(), v.pipe(v.string(), v.maxLength(1_000_000))),
  }),
  v.object({
    action: v.literal('decline'),
    proof,
    reason: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(2000)),
  }),
])
type Sent = v.InferOutput<typeof body>

/**
 * A state without a line here gets the general text about a closed document. The lines for signed
 * and declined serve the opposite action, such as declining after signing, since repeating the
 * same action counts as success.
 */
const refusals: Partial<Record<SignableState, string>> = {
  code: 'Enter the code from the email first',
  cancelled: 'The sender has taken this document back',
  expired: 'The time to sign this document is over',
  declined: 'You have declined this document. It is closed',
  signed: 'You have signed already',
}

/**
 * `kind` is used twice, as the value for the database and as the last word of the sentence, so it
 * must read well after "has".
 */
const tell = (sql: Sql, { id, name }: StoredRequest, kind: 'signed' | 'declined', more: string | null = null) =>
  sql.query('select internal.tell_of_signable($1, $2, $3, $4)', [id, kind, `${name} has ${kind}`, more])

/** Signs or declines, once. The first press may have done it, though its answer was lost. */
async function finish(call: FunctionCall, link: OpenLink, sent: Sent): Promise<{ success: true }> {
  // Done before the service work starts, so unfit pictures are turned down without reading the
  // request.
  if (sent.action === 'sign') await checkPictures(sent.answers)
  return call.asService(async (sql) => {
    const request = await readSignableRequest(sql, link.id, true)
    const state = signableStateOf(request, await isAddressProven(sql, call.backend.secrets, request, sent.proof))
    // A repeated press succeeds without writing or telling again, and the answers it brought are
    // dropped.
    if (state === (sent.action === 'sign' ? 'signed' : 'declined')) return { success: true }
    if (state !== 'open') throw new FunctionProblem(409, refusals[state] ?? 'This document is closed')
    if (sent.action === 'decline') {
      await sql.query(`update signable_requests set status = 'declined', decline_reason = $2 where id = $1`, [
        link.id,
        sent.reason,
      ])
      await tell(sql, request, 'declined', sent.reason)
      return { success: true }
    }
    // The fields come from the stored document, not from the call, and each open one is required,
    // so nobody can sign with a part left empty.
    const fields = openFields(readSignable(request.html_content), request.placeholders).map(({ key, type }) => ({
      id: key,
      type,
      required: true,
    }))
    // What is stored below is the result of this check, not the answers as they were sent.
    const answers = await checkAnswers(sql, { fields, attached: '' }, sent.answers)
    await sql.query(`update signable_requests set status = 'signed', signed_at = now(), answers = $2 where id = $1`, [
      link.id,
      answers,
    ])
    await tell(sql, request, 'signed')
    // Queued through the same `sql` as the new status, with the id of the request as the key of
    // the job.
    await runLater(sql, 'finish-signable', { id: link.id, workspace_id: link.workspace_id }, { key: link.id })
    return { success: true }
  })
}

/** The answer of a recipient. Signatures are pictures, so the link stands in the address. */
export default edgeFunction(async (call) => {
  const { searchParams } = new URL(call.request.url)
  // The link comes before the body, so a call with a bad link fails before its large answers are
  // parsed.
  const link = await openLink(call, 'signable', { link: searchParams.get('link') ?? '' }, tries)
  return finish(call, link, await readBody(call.request, body))
})
