/*
 * Answers the phone provider's requests with markup that says what a call does next. A request
 * without a step begins a call, from a browser or from outside; later ones carry the step and the
 * call's id in their address, put there by `next`. The state between requests lies in the call's
 * row, so each step reads it anew. Incoming callers wait in a queue named after the call until a
 * person is put through to it or the wait ends at the mailbox. Steps that merely report something
 * do their work and fall through to the last line.
 */
import type { Sql } from '~/backend/server/database/database'
import { hearOfText } from '~/backend/functions/phones/texts/hearOfText'
import type { CallWork, ServiceCall } from '~/backend/server/connections/outsideService'
import { runLater } from '~/backend/server/jobs/runLater'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { agentMarkup } from '~/backend/functions/phones/agents/agentMarkup'
import { endLedCall } from '~/backend/functions/phones/agents/endLedCall'
import { answerOutside } from './answerOutside'
import { type CallEnd, endCall, leaveToOthers, type PhoneCall, ring, ringsAtMost, ringsFor, tellOfCall } from './calls'
import { findCaller } from './heldNumbers'
import { longestCall, takeBackCall } from './mayOrder'
import { providerEnds, servedBy, stepAddress } from './providerAccount'
import { receiveCall } from './receiveCall'
import { say, spoken } from './say'

/** What the provider is to do, in the markup that it documents. */
const instruct = (markup: string): Response =>
  new Response(`<?xml version="1.0" encoding="UTF-8"?><Response>${markup}</Response>`, {
    headers: { 'content-type': 'text/xml; charset=utf-8' },
  })
/**
 * "Hello. We are busy!" gives two parts, each with its own mark at the end. No text gives an empty
 * list.
 */
const sentencesOf = (text: string | null) => text?.match(/[^.!?]+[.!?]*/g)?.filter((part) => part.trim()) ?? []

/**
 * A row of the log with what `findCall` works out beside it. `rang_for` counts seconds since the
 * row was created, and `longest` is null where no minutes were paid for.
 */
type KnownCall = PhoneCall & {
  rang_for: number
  records: boolean
  greeting: string | null
  voicemail_message: string | null
  /** Of the number of the company. */
  country_code: string | null
  /** For how many seconds it may last. */
  longest: number | null
}

/** Rows of other types people write themselves, with any number: none of them is dialled. */
const findCall = async (sql: Sql, id: string) =>
  (
    await sql.query<KnownCall>(
      `select l.*, extract(epoch from now() - l.created_at)::float8 as rang_for, p.greeting, s.voicemail_message,
         (select country_code from phone_numbers n where n.workspace_id = l.workspace_id
           and n.phone_number = case l.direction when 'inbound' then l.to_number else l.from_number end limit 1) as country_code,
         (select seconds from internal.paid_calls c where c.call_id = l.id and c.number = l.to_number) as longest, exists (select from user_phone_numbers n where n.workspace_id = l.workspace_id and n.records_calls
         and n.phone_number = case l.direction when 'inbound' then l.to_number else l.from_number end) as records
       from hub_communication_logs l
       left join phone_numbers p on p.workspace_id = l.workspace_id and p.phone_number = l.to_number and l.direction = 'inbound'
       left join phone_number_settings s on s.phone_number_id = p.id
       where l.id::text = $1 and l.type = 'call'`,
      [id],
    )
  )[0]

/** Answers each question of the provider by how the call stands here. */
export async function instructProvider(
  { url, body }: ServiceCall,
  { asService, backend }: CallWork,
): Promise<Response> {
  const told = new URLSearchParams(body)
  const { searchParams } = new URL(url)
  const step = searchParams.get('step')
  // Later steps name the call in the address, while a browser sends `callId` in the body. An
  // unknown or empty id finds no row, since `findCall` compares ids as text.
  const id = searchParams.get('call') ?? told.get('callId') ?? ''
  const number = searchParams.get('number') ?? ''
  if (told.has('MessageSid')) {
    await hearOfText({ asService }, told, searchParams.get('call'))
    return instruct('')
  }
  // The address joins its parameters with "&", which has to be escaped inside markup. A call that
  // has just come in passes its own id, because `id` is still empty then.
  const next = (name: string, callId = id, at?: string) => escapeMarkup(stepAddress(backend, name, callId, at))
  /** The caller waits, until somebody takes the call or it rings in vain. */
  const letWait = (callId: string) =>
    instruct(
      `<Enqueue waitUrl="${next('wait', callId)}" action="${next('left', callId)}">${escapeMarkup(callId)}</Enqueue>`,
    )
  const end = async (status: CallEnd) => {
    const { call } = await asService((sql) => endCall(sql, id, status))
    if (call) tellOfCall(backend, call)
  }

  /** Whoever is recorded hears it first. */
  const startRecording = (callId: string, country?: string | null) =>
    `${spoken('recorded', country)}<Start><Recording channels="dual" recordingStatusCallback="${next('recording', callId)}"/></Start>`

  /** To the caller, who waits under the name of the call. */
  const putThrough = ({ records, country_code }: Pick<KnownCall, 'records'> & { country_code?: string | null }) => {
    if (!records) return instruct(`<Dial><Queue>${escapeMarkup(id)}</Queue></Dial>`)
    // Until they are put through there is nobody to record.
    return instruct(
      `${startRecording(id, country_code)}<Dial><Queue url="${next('announce')}">${escapeMarkup(id)}</Queue></Dial>`,
    )
  }

  if (!step) {
    // A browser calls as "client:" and the person's id. A telephone number does not match, which
    // leaves `identity` undefined and makes it a call from outside.
    const [, identity] = /^client:(.+)$/.exec(told.get('From') ?? '') ?? []
    const sid = told.get('CallSid') ?? ''
    // Null stands for the main account. It is stored with the call, so that later requests about
    // it can go to the account that knows it.
    const account = servedBy(told.get('AccountSid'))
    if (!identity) {
      const received = {
        from: told.get('From') ?? '',
        to: told.get('To') ?? '',
        forwardedFrom: told.get('ForwardedFrom'),
      }
      const call = await asService((sql) => receiveCall(sql, backend, { ...received, sid, account }))
      if (!call) return instruct('<Reject/>')
      if (!call.ai_handled) return letWait(call.id)
      const known = await asService((sql) => findCall(sql, call.id))
      return instruct(
        (known?.records ? startRecording(call.id, known.country_code) : '') +
          agentMarkup(backend, call.id, next('agent-ended', call.id)),
      )
    }
    const call = await asService((sql) => findCall(sql, id))
    // Whoever has a pass could name any call; only their own go on.
    if (!call || call.created_by !== identity) return instruct('<Reject/>')
    // Somebody here takes a waiting call: their browser is joined to the queue, and nothing new is
    // dialled.
    if (call.direction === 'inbound') return putThrough(call)
    // Claims the call in one statement. A repeated request finds `twilio_sid` already set, gets no
    // row and is rejected, so one row cannot dial twice.
    const [begun] = await asService((sql) =>
      sql.query(
        `update hub_communication_logs set twilio_sid = $2, provider_account = $3 where id = $1 and status = 'ringing' and twilio_sid is null returning id`,
        [id, sid, account],
      ),
    )
    if (!begun) return instruct('<Reject/>')
    const caller = await asService((sql) => findCaller(sql, call, { account }))
    const recording = call.records
      ? ` record="record-from-answer-dual" recordingStatusCallback="${next('recording')}"`
      : ''
    // The caller hears the notice before the dialling, and the person called hears it from this
    // address on picking up.
    const heard = call.records ? ` url="${next('announce')}"` : ''
    // `answerOnBridge` lets the caller hear ringing until the other side answers. The time limit
    // is what was paid for at the start, such as 600 seconds, or 14400 where nothing was noted.
    return instruct(
      `${call.records ? spoken('recorded', call.country_code) : ''}<Dial answerOnBridge="true" timeout="${ringsFor.seconds}" timeLimit="${call.longest ?? longestCall}" callerId="${escapeMarkup(caller?.number ?? call.from_number)}" action="${next('dialled')}"${recording}>` +
        `<Number statusCallbackEvent="answered" statusCallback="${next('answered')}"${heard}>${escapeMarkup(call.to_number)}</Number></Dial>`,
    )
  }
  const countryOf = async () => (await asService((sql) => findCall(sql, id)))?.country_code
  if (step === 'announce') return instruct(spoken('recorded', await countryOf()))
  // Where no agent could lead the call, people answer.
  if (step === 'agent-ended' && (await endLedCall(backend, id)) === 'goes on') return letWait(id)
  if (step === 'taken-over') return letWait(id)
  // Only an outgoing call that still rings is changed, so a repeated report cannot move
  // `answered_at`, from which `payMinutes` counts.
  if (step === 'answered') {
    const [call] = await asService((sql) =>
      sql.query<PhoneCall>(
        `update hub_communication_logs set status = 'in-progress', answered_at = now()
         where id::text = $1 and direction = 'outbound' and status = 'ringing' returning *`,
        [id],
      ),
    )
    if (call) tellOfCall(backend, call)
  }
  if (step === 'dialled') {
    // "no-answer" becomes "no_answer"; a missing or unknown word counts as failed.
    const status = providerEnds[told.get('DialCallStatus') ?? ''] ?? 'failed'
    await end(status)
    // Gives back the minutes counted in advance. A completed call keeps its cost.
    if (status !== 'completed') await asService((sql) => takeBackCall(sql, id))
  }
  // A mailbox may answer there, too: only a person presses a key.
  if (step === 'picked-up')
    return instruct(
      `<Gather numDigits="1" timeout="10" action="${next('take', id, number)}">${spoken('pressKey', await countryOf())}</Gather><Hangup/>`,
    )
  // A key was pressed on an outside telephone. Without a call from `answerOutside` the person
  // hears that it is taken; otherwise they join the caller's queue.
  if (step === 'take') {
    const taken = await asService((sql) => answerOutside(sql, id, number))
    if (!taken) return instruct(`${spoken('taken', await countryOf())}<Hangup/>`)
    tellOfCall(backend, taken, { takenBy: { id: null, name: number } })
    return putThrough((await asService((sql) => findCall(sql, id))) ?? { records: false })
  }
  if (step === 'not-taken') await leaveToOthers({ asService, backend }, id, { number }, 'no_answer')
  if (step === 'wait') {
    const call = await asService((sql) => findCall(sql, id))
    if (!call) return instruct('<Leave/>')
    // A call that was taken from its agent waits anew, while its rings go by its own time.
    const [waited, longest] = [Math.max(Number(told.get('QueueTime')), call.rang_for), ringsAtMost(call)]
    // The larger clock counts: 10 seconds in the queue but 40 since the row was created make 40,
    // so with a longest wait of 30 nobody is rung any more.
    const isWanted = call.status === 'ringing' && waited < longest
    // Whoever answered is on the way to the caller, or got lost there.
    const isOnTheWay = call.status === 'in-progress' && waited < longest + ringsFor.seconds
    // Leaving the queue leads to the step `left` with the result "leave", and so to the mailbox.
    if (!isWanted && !isOnTheWay) return instruct('<Leave/>')
    if (isWanted)
      await asService(async (sql) => {
        await ring(sql, backend, call)
        if (call.rings?.some((one) => 'number' in one)) await runLater(sql, 'ring-outside', { id }, { key: id })
      })
    // By the sentence: between two of them it rings on.
    const part = Number(searchParams.get('part') ?? 0)
    // With two sentences, part 0 says the first and goes to part 1, which says the second and goes
    // to part 2. There nothing is left, so part 2 pauses and returns to itself. Once somebody has
    // answered, no more of the greeting is said.
    const sentence = isWanted ? sentencesOf(call.greeting)[part] : undefined
    if (sentence)
      return instruct(`${say(sentence, call.country_code)}<Redirect>${next('wait')}&amp;part=${part + 1}</Redirect>`)
    // Without this it would begin with the greeting again.
    return instruct(`<Pause length="3"/>${part > 0 ? `<Redirect>${next('wait')}&amp;part=${part}</Redirect>` : ''}`)
  }
  if (step === 'left') {
    const result = told.get('QueueResult')
    // The call is ended here before any message is recorded, so a caller who hangs up during the
    // announcement still leaves a finished call.
    await end(result === 'leave' ? 'no_answer' : 'canceled')
    if (result !== 'leave') return instruct('<Hangup/>')
    const call = await asService((sql) => findCall(sql, id))
    const own = call?.voicemail_message
    return instruct(
      `${own ? say(own, call.country_code) : spoken('leaveMessage', call?.country_code)}<Record maxLength="120" playBeep="true" action="${next('bye')}" recordingStatusCallback="${next('message')}"/>`,
    )
  }
  // Fetching is left to a job, so the provider gets its answer without waiting for it. An
  // unreadable duration counts as 0, and `isMessage` tells a mailbox message from a recorded talk.
  if ((step === 'recording' || step === 'message') && told.get('RecordingUrl')) {
    const recording = { id, url: told.get('RecordingUrl'), seconds: Number(told.get('RecordingDuration')) || 0 }
    await asService((sql) =>
      runLater(sql, 'keep-call-recording', { ...recording, isMessage: step === 'message' }, { key: id }),
    )
  }
  // Also the answer to `bye`, which has no branch of its own: after the message the call is over.
  return instruct('<Hangup/>')
}
