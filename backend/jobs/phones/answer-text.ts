import * as v from 'valibot'
import { answerCustomer } from '~/backend/functions/support/chat/answerCustomer'
import { callFor } from '~/backend/server/functions/callFor'
import { job } from '~/backend/server/jobs/job'
import { sharedLimiter } from '~/backend/server/limiter'
import { letterIn } from '~/packages/core/languages/letterIn'

type Thread = {
  workspace_id: string
  phone_number_id: string
  isAnswered: boolean
  folder: string | null
  manner: string | null
  /** In which the company writes to them. */
  language: string | null
  said: { role: 'user' | 'assistant'; content: string }[]
}

const read = `
  select t.workspace_id, t.phone_number_id, t.ai_enabled and n.is_sms_enabled as "isAnswered", n.kb_collection_id as folder,
    a.config ->> 'agent_personality' as manner,
    coalesce(internal.paper_language(t.contact_id, null, null), internal.language_of(t.workspace_id)) as language,
    (select jsonb_agg(jsonb_build_object('role', case direction when 'inbound' then 'user' else 'assistant' end, 'content', transcript)
       order by created_at, id)
     from (select * from hub_communication_logs where thread_id = t.id and type = 'sms' order by created_at desc, id desc limit 20) latest) as said
  from sms_threads t join phone_numbers n on n.id = t.phone_number_id
  left join workspace_voice_agents a on a.workspace_id = n.workspace_id and a.id::text = n.voice_agent_id
  where t.id = $1`

/** Two machines that answer each other would go on for ever, and each text costs the platform money. */
const ofThread = sharedLimiter('texts of the AI in a conversation', 20, 60 * 60_000)
const ofWorkspace = sharedLimiter('texts of the AI for a workspace', 1000, 24 * 60 * 60_000)

/** Whoever writes only this wants no more texts: the provider takes none to them from then on. */
const stop =
  /^(stopp?|stopall|unsubscribe|arr[eê]t|baja|parar|sair|abmelden|afmelden|uit|stoppa|avmeld|frameld|lopeta|στοπ|стоп|iptal|dur|berhenti|dừng|停止|退订|中止|중지|수신거부|הסר|توقف|إيقاف|หยุด)$/i
const isStop = (text: string) => {
  const words = text.match(/[\p{L}\p{M}]+/gu) ?? []
  return words.length === 1 && stop.test(words[0])
}

/** Answers what somebody has texted from what the company has written for everybody, as chats are. What it can't answer waits for a person. */
export default job(v.object({ thread_id: v.string() }), async ({ thread_id }, call) => {
  const [thread] = await call.asService((sql) => sql.query<Thread>(read, [thread_id]))
  const last = thread?.said.at(-1)
  if (!thread || last?.role !== 'user' || isStop(last.content)) return
  const { workspace_id, phone_number_id, folder, manner, said } = thread
  const { database } = call.backend
  const mayAnswer =
    thread.isAnswered &&
    last.content !== '' &&
    (await ofThread.take(database, thread_id)) &&
    (await ofWorkspace.take(database, workspace_id))
  const config = {
    instructions: ['You answer by text message, in one or two sentences.', manner].filter(Boolean).join('\n'),
  }
  const agent = { id: phone_number_id, name: '', config, folders: folder ? [folder] : [] }
  const found = mayAnswer ? await answerCustomer(callFor(null, call), workspace_id, agent, said) : undefined
  const helpless = letterIn(thread.language).t(
    'letters:text.helpless',
    'I can’t answer that. A colleague will get back to you.',
  )
  const isFound = found !== undefined && found.retrievalMethod !== 'none'
  const reply = isFound ? found.reply.replace(/\n\nSource: [^\n]*$/, '') : helpless
  await call.finish(async (sql) => {
    // Nobody is told twice in a row that a colleague comes.
    const isSaid = !isFound && said.findLast(({ role }) => role === 'assistant')?.content === helpless
    if (found && !isSaid) {
      // A colleague may have taken over while the AI was writing.
      await sql.query('select internal.write_text(t, $2) from sms_threads t where id = $1 and ai_enabled', [
        thread_id,
        reply.slice(0, 1600),
      ])
    }
    if (!isFound) await sql.query('select internal.call_for_answer($1)', [thread_id])
  })
})
