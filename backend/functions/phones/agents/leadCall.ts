/*
 * Connects a ringing telephone call with a voice agent over a WebSocket and keeps what both say.
 * leadCall reads whether an agent may lead, takes from the day's limit, fetches the conversation
 * address, and only then lets begin mark the call as answered; where one of these yields nothing,
 * it returns undefined. After that the socket's events drive the call: sounds go to the telephone,
 * words into one Said that viewers, corrections and keep share, tool calls into transactions.
 * However the conversation ends, the socket's close event winds it up.
 */
import { WebSocket } from 'ws'
import { logUse } from '~/backend/functions/core/ai/logUse'
import { type PhoneCall, tellOfCall } from '~/backend/functions/phones/provider/calls'
import type { Backend } from '~/backend/server/backend'
import { outsideAddress } from '~/backend/server/connections/sendOutside'
import { service } from '~/backend/server/database/database'
import { takeToday } from '~/backend/server/limits'
import { runLater } from '~/backend/server/jobs/runLater'
import { fieldsOf } from '~/backend/server/realtime/frames'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import type { Json } from '~/packages/db/database.types'
import { readJson } from '~/packages/db/textStore'
import { type AgentCall, useAgentTool } from './agentTools'
import { Said } from './said'
import { conversationAddress } from './voiceService'

type Led = PhoneCall &
  AgentCall & {
    /**
     * The agent's id at the voice service; the id of our own row goes into metadata as agent_id.
     */
    agent: string
    agent_name: string
    config: Json
    greeting: string | null
    company: string
    today: string
    caller: string | null
  }

/** The call with the agent that leads it. From here on it is answered. */
const begin = (backend: Backend, id: string) =>
  backend.database.transaction(service, async (sql) => {
    // The condition on status decides between two that try to lead the same call: the second finds
    // it no longer ringing, gets no row and so undefined.
    const [led] = await sql.query<Led>(
      `update hub_communication_logs l set status = 'in-progress', answered_at = now(),
         metadata = coalesce(l.metadata, '{}') || jsonb_build_object('agent_name', a.name, 'agent_id', a.id)
       from phone_numbers n join workspaces w on w.id = n.workspace_id
       join workspace_voice_agents a on a.workspace_id = n.workspace_id and a.id::text = n.voice_agent_id
       where l.id = $1 and l.status = 'ringing' and l.ai_handled and n.id = l.phone_number_id
       returning l.*, a.elevenlabs_agent_id as agent, a.name as agent_name, a.config, n.greeting, n.kb_collection_id,
         (select id from epos_venues v where v.workspace_id = n.workspace_id and v.id::text = a.config ->> 'reservation_venue_id') as venue_id,
         coalesce(w.brand_name, w.name) as company, to_char(now() at time zone internal.zone_of(w.id), 'FMDay, YYYY-MM-DD, HH24:MI') as today,
         (select nullif(full_name, '') from hub_contacts c where c.id = l.contact_id) as caller`,
      [id],
    )
    // Tells the owner of the number, or the workspace's owners and admins where it has none. The
    // dedupe_key holds the call's id, so a call that is led a second time adds no second notice.
    if (led)
      await sql.query(
        `insert into notifications (user_id, workspace_id, type, title, link, priority, dedupe_key)
         select m.user_id, m.workspace_id, 'ai_call', $2, '/intelligence/call?call=' || $1, 'high', 'ai call ' || $1
         from memberships m join phone_numbers n on n.id = $3 where m.workspace_id = n.workspace_id and is_live(m)
           and (m.user_id = n.owner_user_id or n.owner_user_id is null and m.role in ('owner', 'admin'))
         on conflict (user_id, dedupe_key) do nothing`,
        [id, `${led.agent_name} talks with ${led.caller ?? led.other_number}`, led.phone_number_id],
      )
    return led
  })

/** Under this name it counts among the uses of AI. */
const feature = 'lead-call'
/** Nobody tells how much the words of a call took: a token is about four letters. */
const tokensOf = ({ lines }: Said) => Math.ceil(lines.reduce((sum, { content }) => sum + content.length, 0) / 4)

/** Keeps what was said with the call. An agent that never spoke has not answered it: people do then. */
const keep = (backend: Backend, id: string, said: Said) =>
  backend.database.transaction(service, async (sql) => {
    if (said.lines.length === 0) {
      // Takes back what begin did to status and answered_at, so that endLedCall finds the call
      // ringing and passes it to people. The conditions leave a call alone that has ended or
      // changed hands meanwhile.
      await sql.query(
        `update hub_communication_logs set status = 'ringing', answered_at = null where id = $1 and status = 'in-progress' and ai_handled`,
        [id],
      )
      return
    }
    await sql.query('update hub_communication_logs set transcript = $2 where id = $1', [id, JSON.stringify(said.lines)])
    // The call's id is also the id of the booking, so keeping twice charges once. Lines of 10 and
    // 31 characters make 41 / 4, rounded up to 11, booked as -11.
    await sql.query(
      `insert into ai_credit_transactions (id, workspace_id, feature, amount)
       select id, workspace_id, $2, $3 from hub_communication_logs where id = $1 on conflict (id) do nothing`,
      [id, feature, -tokensOf(said)],
    )
    await runLater(sql, 'sum-up-call', { id }, { key: id })
  })

/** What a telephone call gives and takes: sounds as the telephone network has them, in base64. */
export type TelephoneLine = { play: (sound: string) => void; beQuiet: () => void; hangUp: () => void }
export type AgentLine = { hear: (sound: string) => void; close: () => void }

/**
 * Joins a call with its voice agent. Whoever may see the call hears on its channel what is said, as it comes. Undefined where no agent can
 * lead it: people answer then.
 */
export async function leadCall(backend: Backend, id: string, telephone: TelephoneLine): Promise<AgentLine | undefined> {
  // Compares the id as text, so one of another form finds no row instead of failing. The call
  // itself is not changed yet.
  const [ready] = await backend.database.read(service, (sql) =>
    sql.query<{ agent: string | null; workspace_id: string }>(
      `select a.elevenlabs_agent_id as agent, l.workspace_id from hub_communication_logs l join phone_numbers n on n.id = l.phone_number_id
       join workspace_voice_agents a on a.id::text = n.voice_agent_id where l.id::text = $1 and l.status = 'ringing' and l.ai_handled`,
      [id],
    ),
  )
  // Only a call whose agent exists at the voice service counts against the workspace's daily
  // limit.
  const isPaid = ready?.agent && (await takeToday(backend.database, 'agentCallsInDay', ready.workspace_id))
  // An error becomes an empty address, which ends in undefined below like the other reasons not to
  // lead.
  const address = isPaid && ready.agent && (await conversationAddress(ready.agent).catch(() => ''))
  // The address must be there first: begin marks the call as answered, and without a conversation
  // the caller would be left with nobody.
  const led = address ? await begin(backend, id) : undefined
  if (!address || !led) return undefined
  tellOfCall(backend, led)

  const start = performance.now()
  /** How long the caller waited for the first words: a long call is no slow answer. */
  let waited: number | undefined
  const said = new Said()
  const channel = `call:${id}`
  const tell = (event: string, payload: object) => backend.realtime.send(channel, { event, payload })
  const replay = () => tell('transcript_replay', { transcripts: said.lines })
  // Viewers who join late ask for all lines so far, since an update carries just the newest.
  const stopHearing = backend.realtime.hear(channel, ({ event }) => {
    if (event === 'replay_request') replay()
  })
  // outsideAddress is given an https address, and its answer becomes a socket address again:
  // putting ws for http turns https into wss.
  const agent = new WebSocket(outsideAddress(address.replace(/^wss:/, 'https:')).replace(/^http/, 'ws'))
  const send = (message: object) => {
    // Sounds that come before the socket is open are dropped, as are tool results after it has
    // closed; ws throws when asked to send while still connecting.
    if (agent.readyState === WebSocket.OPEN) agent.send(JSON.stringify(message))
  }
  const note = (role: 'user' | 'assistant', words: unknown) => {
    const line = said.add(role, typeof words === 'string' ? words : '')
    // Blank words, or a value that is not text, make no line and reach no viewer.
    if (!line) return
    const { content: text, timestamp } = line
    tell('transcript_update', { speaker: role === 'user' ? 'Caller' : 'AI', text, timestamp })
  }
  const answerTool = async ({ tool_name, tool_call_id, parameters }: Record<string, unknown>) => {
    const work = backend.database.transaction(service, (sql) => useAgentTool(sql, led, String(tool_name), parameters))
    // A failure becomes undefined, which the agent gets as is_error with words it can act on.
    // Nothing awaits answerTool, so the error has to end here.
    const result = await work.catch(() => undefined)
    const failed = 'That could not be done now. Offer that a colleague calls back.'
    send({ type: 'client_tool_result', tool_call_id, result: result ?? failed, is_error: result === undefined })
  }

  agent.on('open', () => {
    // The agent's own first message wins, then the greeting of the number, then the bare company
    // name. The variables fill {{greeting}}, {{company}} and {{today}} in the agent that
    // voiceService.ts describes.
    const own = jsonText(jsonObject(led.config).first_message) || led.greeting
    const { company, today } = led
    const dynamic_variables = { company, today, greeting: own || company }
    send({ type: 'conversation_initiation_client_data', dynamic_variables })
  })
  agent.on('message', (data: Buffer) => {
    const told = fieldsOf(readJson(String(data)))
    const of = (event: string) => fieldsOf(told[event])
    if (told.type === 'audio') telephone.play(String(of('audio_event').audio_base_64))
    if (told.type === 'ping') send({ type: 'pong', event_id: of('ping_event').event_id })
    if (told.type === 'user_transcript') note('user', of('user_transcription_event').user_transcript)
    if (told.type === 'agent_response') {
      // Set at the first answer and left as it is by later ones.
      waited ??= performance.now() - start
      note('assistant', of('agent_response_event').agent_response)
    }
    if (told.type === 'interruption') {
      telephone.beQuiet()
      tell('call_interrupted', {})
    }
    if (told.type === 'agent_response_correction') {
      // Changes a line that viewers already have, so all lines are sent again. "We open at nine
      // and close at five", corrected to "We open at nine", is kept as "We open at nine —".
      said.correct(String(of('agent_response_correction_event').corrected_agent_response))
      replay()
    }
    if (told.type === 'client_tool_call') void answerTool(of('client_tool_call'))
  })
  // Without a listener Node would throw on this event. Terminating leads on to the close event,
  // where the call is wound up.
  agent.on('error', () => agent.terminate())
  agent.once('close', () => {
    stopHearing()
    // Tokens and credits are 0 here, as keep books the estimate itself. If the first words came
    // after 1200 ms, start lies 1200 ms back, however long the call went on.
    logUse(backend.database, {
      workspaceId: led.workspace_id,
      userId: null,
      feature,
      service: 'call',
      model: '',
      tokens: { input: 0, output: 0 },
      credits: 0,
      start: performance.now() - (waited ?? 0),
      problem: said.lines.length > 0 ? undefined : 'The agent never spoke',
    })
    // Hangs up only once keep is through, whether it succeeded or not: a call that goes back to
    // people has to be ringing again before its line with the agent ends.
    keep(backend, id, said)
      .catch((error: unknown) => console.error('[calls] What was said is lost:', error))
      .finally(telephone.hangUp)
  })
  // Closing here brings about the same close event as an end from the service's side, so both are
  // wound up alike.
  return { hear: (sound) => send({ user_audio_chunk: sound }), close: () => agent.close() }
}
