import { createHmac } from 'node:crypto'
import type { Sql } from '~/backend/server/database/database'
import type { CallWork, ServiceCall } from '~/backend/server/connections/outsideService'
import { outsideAddress } from '~/backend/server/connections/sendOutside'
import { runLater } from '~/backend/server/jobs/runLater'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { type CallEnd, endCall, type PhoneCall, ring, ringsFor, tellOfCall } from './calls'
import { receiveCall } from './receiveCall'

const settings = () => {
  const { TWILIO_ACCOUNT: account, TWILIO_KEY: key, TWILIO_KEY_SECRET: secret, TWILIO_APP: app } = process.env
  return account && key && secret && app ? { account, key, secret, app } : undefined
}

/** This copy has an account at the service that carries calls into the telephone network. */
export const hasProvider = (): boolean => settings() !== undefined

export const providerAccount = (): string => settings()?.account ?? ''

export const providerLogin = (): string => {
  const { key, secret } = settings() ?? {}
  return `Basic ${Buffer.from(`${key}:${secret}`).toString('base64')}`
}

const encode = (value: object) => Buffer.from(JSON.stringify(value)).toString('base64url')
const passLasts = 3600

/** The pass by which the browser of one person reaches the provider. It only calls: what comes in is told by us. */
export function voicePass(identity: string, now = Math.floor(Date.now() / 1000)): string | undefined {
  const known = settings()
  if (!known) return undefined
  const { account, key, secret, app } = known
  const head = encode({ alg: 'HS256', typ: 'JWT', cty: 'twilio-fpa;v=1' })
  const grants = { identity, voice: { outgoing: { application_sid: app } } }
  const claims = encode({ jti: `${key}-${now}`, iss: key, sub: account, iat: now, exp: now + passLasts, grants })
  return `${head}.${claims}.${createHmac('sha256', secret).update(`${head}.${claims}`).digest('base64url')}`
}

/** What the provider is to do, in the markup that it documents. */
const instruct = (markup: string): Response =>
  new Response(`<?xml version="1.0" encoding="UTF-8"?><Response>${markup}</Response>`, {
    headers: { 'content-type': 'text/xml; charset=utf-8' },
  })
const recorded = '<Say>This call is recorded.</Say>'

const ends: Record<string, CallEnd> = {
  completed: 'completed',
  busy: 'busy',
  'no-answer': 'no_answer',
  failed: 'failed',
  canceled: 'canceled',
}

/** How a call ended, by the provider's own records. Undefined while it goes on, or where nothing can be heard. */
export async function askForEnd(sid: string): Promise<{ status: CallEnd; endedAt: Date | null } | undefined> {
  const url = `https://api.twilio.com/2010-04-01/Accounts/${settings()?.account}/Calls/${sid}.json`
  const headers = { authorization: providerLogin() }
  const answer = await fetch(outsideAddress(url), { headers, signal: AbortSignal.timeout(10_000) }).catch(
    () => undefined,
  )
  if (answer?.status === 404) return { status: 'failed', endedAt: null }
  const told: { status?: string; end_time?: string | null } = answer?.ok ? await answer.json().catch(() => ({})) : {}
  const status = ends[told.status ?? '']
  if (!status) return undefined
  const endedAt = new Date(told.end_time ?? '')
  return { status, endedAt: Number.isNaN(endedAt.getTime()) ? null : endedAt }
}

/** Rows of other types people write themselves, with any number: none of them is dialled. */
const findCall = async (sql: Sql, id: string) =>
  (
    await sql.query<PhoneCall & { records: boolean }>(
      `select l.*, exists (select from user_phone_numbers n where n.workspace_id = l.workspace_id and n.records_calls
         and n.phone_number = case l.direction when 'inbound' then l.to_number else l.from_number end) as records
       from hub_communication_logs l where id::text = $1 and type = 'call'`,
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
  const id = searchParams.get('call') ?? told.get('callId') ?? ''
  const next = (name: string, callId = id) =>
    escapeMarkup(`${backend.address}/functions/v1/service-call/twilio?step=${name}&call=${callId}`)
  const end = async (status: CallEnd) => {
    const { call } = await asService((sql) => endCall(sql, id, status))
    if (call) tellOfCall(backend, call)
  }

  if (!step) {
    const [, identity] = /^client:(.+)$/.exec(told.get('From') ?? '') ?? []
    const sid = told.get('CallSid') ?? ''
    if (!identity) {
      const from = told.get('From') ?? ''
      const call = await asService((sql) => receiveCall(sql, backend, { from, to: told.get('To') ?? '', sid }))
      if (!call) return instruct('<Reject/>')
      return instruct(
        `<Enqueue waitUrl="${next('wait', call.id)}" action="${next('left', call.id)}">${escapeMarkup(call.id)}</Enqueue>`,
      )
    }
    const call = await asService((sql) => findCall(sql, id))
    // Whoever has a pass could name any call; only their own go on.
    if (!call || call.created_by !== identity) return instruct('<Reject/>')
    if (call.direction === 'inbound') {
      if (!call.records) return instruct(`<Dial><Queue>${escapeMarkup(id)}</Queue></Dial>`)
      // The caller hears it before they are put through; until then there is nobody to record.
      return instruct(
        `${recorded}<Start><Recording channels="dual" recordingStatusCallback="${next('recording')}"/></Start>` +
          `<Dial><Queue url="${next('announce')}">${escapeMarkup(id)}</Queue></Dial>`,
      )
    }
    const [begun] = await asService((sql) =>
      sql.query(
        `update hub_communication_logs set twilio_sid = $2 where id = $1 and status = 'ringing' and twilio_sid is null returning id`,
        [id, sid],
      ),
    )
    if (!begun) return instruct('<Reject/>')
    const recording = call.records
      ? ` record="record-from-answer-dual" recordingStatusCallback="${next('recording')}"`
      : ''
    const heard = call.records ? ` url="${next('announce')}"` : ''
    return instruct(
      `${call.records ? recorded : ''}<Dial answerOnBridge="true" timeout="${ringsFor.seconds}" callerId="${escapeMarkup(call.from_number)}" action="${next('dialled')}"${recording}>` +
        `<Number statusCallbackEvent="answered" statusCallback="${next('answered')}"${heard}>${escapeMarkup(call.to_number)}</Number></Dial>`,
    )
  }
  if (step === 'announce') return instruct(recorded)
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
  if (step === 'dialled') await end(ends[told.get('DialCallStatus') ?? ''] ?? 'failed')
  if (step === 'wait') {
    const call = await asService((sql) => findCall(sql, id))
    const isWanted = call?.status === 'ringing' && Number(told.get('QueueTime')) < ringsFor.seconds
    // Whoever answered is on the way to the caller, or got lost there.
    const isOnTheWay = call?.status === 'in-progress' && Number(told.get('QueueTime')) < 2 * ringsFor.seconds
    if (!isWanted && !isOnTheWay) return instruct('<Leave/>')
    if (call?.status === 'ringing') await asService((sql) => ring(sql, backend, call))
    return instruct('<Pause length="3"/>')
  }
  if (step === 'left') {
    const result = told.get('QueueResult')
    await end(result === 'leave' ? 'no_answer' : 'canceled')
    if (result !== 'leave') return instruct('<Hangup/>')
    return instruct(
      `<Say>Nobody can answer now. Leave a message after the tone.</Say><Record maxLength="120" playBeep="true" action="${next('bye')}" recordingStatusCallback="${next('message')}"/>`,
    )
  }
  if ((step === 'recording' || step === 'message') && told.get('RecordingUrl')) {
    const recording = { id, url: told.get('RecordingUrl'), seconds: Number(told.get('RecordingDuration')) || 0 }
    await asService((sql) =>
      runLater(sql, 'keep-call-recording', { ...recording, isMessage: step === 'message' }, { key: id }),
    )
  }
  return instruct('<Hangup/>')
}
