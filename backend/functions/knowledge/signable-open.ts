/*
 * Opens a document for its recipient and, where the address must be proven, handles the code for
 * that. A view may report the state `code`; the visitor then asks for a code, enters it, and gets
 * a proof to send along with the next view. The table `internal.signable_codes` ties these steps
 * together: one row per request, holding a hash of the code, the time it was sent and the number
 * of tries. Document content leaves the server only in the state `open`.
 */
import { randomInt } from 'node:crypto'
import * as v from 'valibot'
import { codeHash } from '~/backend/functions/legal/signLinks/codeHash'
import { backgroundAddress, readLook } from '~/backend/functions/legal/signing/signingLook'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { sharedLimiter } from '~/backend/server/limiter'
import { isReadByCustomer } from '~/backend/server/links/isReadByCustomer'
import { markOf } from '~/backend/server/links/marks'
import { linkFields, openLink, perMinute, type OpenLink } from '~/backend/server/links/openLink'
import { letterToVisitor } from '~/backend/server/mail/letterTo'
import { sendMessage } from '~/backend/server/outbox/sendMessage'
import { openFields, readSignable } from '~/packages/core/knowledge/signableDocument'
import type { OpenedSignable } from '~/packages/core/signing/openedSignable'
import type { SentCode } from '~/packages/core/signing/openedSigning'
import { isAddressProven, readSignableRequest, signableStateOf } from './signables/readSignableRequest'

const tries = perMinute(60)
/**
 * Both limits are counted by the id of the request, so everybody who holds the link shares them:
 * one code a minute and ten a day.
 */
const codesOfMinute = sharedLimiter('signable code', 1, 60_000)
const codesOfDay = sharedLimiter('signable codes', 10, 24 * 3_600_000)

const body = v.variant('action', [
  v.object({ ...linkFields, action: v.literal('view'), proof: v.optional(v.nullable(v.string())) }),
  v.object({ ...linkFields, action: v.literal('ask-code') }),
  v.object({ ...linkFields, action: v.literal('enter-code'), code: v.pipe(v.string(), v.trim(), v.maxLength(20)) }),
])

/**
 * `isOut` tells whether a sent code can still be entered; its ten minutes and five tries must
 * agree with the update in `enterCode`. `wait` is the number of seconds until another may be asked
 * for: 40 when the last went out 20 seconds ago, and 0 rather than a negative number after 75.
 */
const sentCode = `
  select sent_at > now() - interval '10 minutes' and tries < 5 as "isOut", greatest(0, 60 - extract(epoch from now() - sent_at))::int as wait
  from internal.signable_codes where request_id = $1`

async function view(call: FunctionCall, link: OpenLink, proof: string | null | undefined): Promise<OpenedSignable> {
  // A colleague may be the one who signs; a program that looks into mail is not.
  const isPerson = await isReadByCustomer({ ...call, userId: null }, link)
  const { request, state, look, code } = await call.asService(async (sql) => {
    const request = await readSignableRequest(sql, link.id, true)
    const state = signableStateOf(request, await isAddressProven(sql, call.backend.secrets, request, proof))
    // Only the step from sent to viewed is written down, so later views add no more events. A
    // visitor who still has to enter a code has not seen the document, and does not count.
    if (state === 'open' && isPerson && request.status === 'sent') {
      await sql.query(`update signable_requests set status = 'viewed' where id = $1`, [link.id])
      await sql.query(
        `insert into signable_request_events (request_id, workspace_id, kind) values ($1, $2, 'viewed')`,
        [link.id, link.workspace_id],
      )
    }
    // Stays undefined when no code was asked for yet, or when none is needed.
    const [code] = state === 'code' ? await sql.query<SentCode>(sentCode, [link.id]) : []
    return { request, state, look: await readLook(sql, link.workspace_id), code }
  })
  // The title, the sender and the recipient are returned in every state, so the page can say what
  // the link is about. The message, the text and the fields are held back until the document is
  // open.
  const isOpen = state === 'open'
  const { document, sender, name, email, message, last_day, html_content: html, placeholders } = request
  return {
    ...look,
    picture: await backgroundAddress(call, link.workspace_id, look.picture),
    state,
    code,
    document,
    sender,
    recipient: { name, email },
    message: isOpen ? (message ?? '') : '',
    lastDay: last_day,
    html: isOpen ? html : '',
    fields: isOpen ? openFields(readSignable(html), placeholders) : [],
  }
}

/** Mails a code to the address that the document was sent to, and to no other. */
async function askForCode(call: FunctionCall, link: OpenLink) {
  const { database } = call.backend
  // The limit of the minute is taken first, so a hasty second click does not use up one of the ten
  // codes of the day. Such a click succeeds only while the last code is untried; after a wrong
  // entry it is told to wait.
  if (!(await codesOfMinute.take(database, link.id))) {
    // After a reload, or a second click, the code is on its way already.
    const [recent] = await call.asService((sql) =>
      sql.query(
        `select from internal.signable_codes where request_id = $1 and tries = 0 and sent_at > now() - interval '1 minute'`,
        [link.id],
      ),
    )
    if (recent) return { success: true }
    throw new FunctionProblem(429, 'A code was sent a moment ago. Ask for a new one in a minute')
  }
  if (!(await codesOfDay.take(database, link.id))) {
    throw new FunctionProblem(429, 'Too many codes today. Try again tomorrow')
  }
  return call.asService(async (sql) => {
    const request = await readSignableRequest(sql, link.id, true)
    // Passing false asks for the state as if nothing were proven, so anything but `code` means
    // that a code would be of no use: the document is open without one, or closed.
    if (signableStateOf(request, false) !== 'code') throw new FunctionProblem(409, 'No code is needed now')
    // The upper bound is exclusive, so numbers run from 0 to 999999. Padding keeps six digits: 42
    // becomes 000042.
    const code = String(randomInt(1_000_000)).padStart(6, '0')
    // A new code overwrites the old one, which stops working at once, and starts again with zero
    // tries and a fresh ten minutes.
    await sql.query(
      `insert into internal.signable_codes (request_id, code_hash) values ($1, $2)
       on conflict (request_id) do update set code_hash = excluded.code_hash, sent_at = now(), tries = 0`,
      [link.id, codeHash(call, link.id, code)],
    )
    const spoken = call.request.headers.get('accept-language')
    const { t } = await letterToVisitor(sql, link.workspace_id, request.email, spoken)
    const text = [
      t('letters:code.toOpen', '{{code}} is your code to open “{{document}}” from {{company}}.', {
        code,
        document: request.document,
        company: request.workspace,
      }),
      t('letters:code.works', 'It works for ten minutes. If you did not ask for it, you can ignore this email.'),
    ]
    // No colleague gets a copy of the code.
    await sendMessage(sql, {
      kind: 'mail',
      to: request.email,
      workspace_id: link.workspace_id,
      company: request.workspace,
      subject: t('letters:code.subject', 'Your code: {{code}}', { code }),
      text: text.join('\n\n'),
      code,
    })
    return { success: true }
  })
}

async function enterCode(call: FunctionCall, link: OpenLink, code: string) {
  // Counting and checking the limit in one statement keeps parallel guesses from sharing a try.
  // With four tries used, the fifth still gets its row and may succeed; a sixth finds none and is
  // over.
  return call.asService(async (sql) => {
    // Each try counts, also a wrong one.
    const [asked] = await sql.query<{ code_hash: string; tries: number }>(
      `update internal.signable_codes set tries = tries + 1
       where request_id = $1 and sent_at > now() - interval '10 minutes' and tries < 5 returning code_hash, tries`,
      [link.id],
    )
    if (!asked) return { success: false, isOver: true }
    // A wrong code is returned as a result instead of thrown, because a failure would undo the try
    // that was just counted.
    if (asked.code_hash !== codeHash(call, link.id, code)) return { success: false, isOver: asked.tries >= 5 }
    // A code works once: entering it again finds no row.
    await sql.query('delete from internal.signable_codes where request_id = $1', [link.id])
    // The proof is made from the id of this event, so the event has to be stored first.
    const [event] = await sql.query<{ id: string }>(
      `insert into signable_request_events (request_id, workspace_id, kind) values ($1, $2, 'verified') returning id`,
      [link.id, link.workspace_id],
    )
    return { success: true, proof: markOf(call.backend.secrets, 'proposal proven', event!.id) }
  })
}

/** What the link in a recipient's mail opens: the document, or what became of it. */
export default edgeFunction(async (call) => {
  const sent = await readBody(call.request, body)
  // All three actions pass through the same `tries`, so views and code entries draw on one
  // allowance.
  const link = await openLink(call, 'signable', sent, tries)
  if (sent.action === 'view') return view(call, link, sent.proof)
  return sent.action === 'ask-code' ? askForCode(call, link) : enterCode(call, link, sent.code)
})
