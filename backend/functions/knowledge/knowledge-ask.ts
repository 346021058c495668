import * as v from 'valibot'
import { streamEvents, words } from '~/backend/functions/core/ai/plainChat'
import { hasProvider, providerFor, type Provider } from '~/backend/functions/core/ai/provider'
import { streamWords } from '~/backend/functions/core/ai/streamWords'
import { requireMember } from '~/backend/functions/essentials/flow/requireMember'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'
import type { AskHead, AskMessage, AskPassage } from '~/packages/core/ai/askMessages'
import type { ChatMessage } from '~/packages/core/ai/chatStyles'
import { askMessages, fitting, quotedAnswer, saidBefore } from './ask/conversation'
import { findPassages, wordsToFind, type FoundPassage } from './ask/findPassages'
import { keepGoing } from './ask/keepGoing'

const id = v.pipe(v.string(), v.uuid())
const time = v.pipe(v.string(), v.isoTimestamp())
const stop = v.object({ stop: id })
const ask = v.object({
  workspace_id: id,
  session_id: id,
  /** What a new conversation is called. */
  name: v.pipe(v.string(), v.maxLength(200)),
  question: v.object({ id, timestamp: time, content: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(4000)) }),
  answer: v.object({ id, timestamp: time }),
  /** Messages in whose place this answer comes, once it is there. */
  removed: v.optional(v.pipe(v.array(id), v.maxLength(2000)), []),
})
type Ask = v.InferOutput<typeof ask>

const questionsOfPerson = limiter(30, 60_000)

/** The answers that are being written, by person and answer. */
const running = new Map<string, AbortController>()

const save = ({ asCaller }: FunctionCall, { session_id, workspace_id, name }: Ask, messages: AskMessage[]) =>
  asCaller(async (sql) => {
    const [row] = await sql.query<{ saved: AskMessage[] | null }>(
      'select save_ai_messages($1, $2::jsonb, p_workspace_id => $3, p_name => $4) as saved',
      [session_id, JSON.stringify(messages), workspace_id, name],
    )
    if (!row?.saved) throw new FunctionProblem(404, 'This conversation is not here any more')
    return row.saved
  })

/** The finished answer takes its place, unless the conversation was deleted meanwhile. */
const saveAnswer = ({ asCaller }: FunctionCall, { session_id, removed }: Ask, answer: AskMessage) =>
  asCaller((sql) =>
    sql.query('select save_ai_messages($1, $2::jsonb, $3)', [session_id, JSON.stringify([answer]), removed]),
  )

/** Of the documents that earlier answers drew on, those that the caller may still open. */
async function openDocuments({ asCaller }: FunctionCall, messages: AskMessage[]): Promise<Set<string>> {
  const ids = new Set(messages.flatMap(({ sources = [] }) => sources.map(({ documentId }) => documentId)))
  if (ids.size === 0) return ids
  const open = await asCaller((sql) =>
    sql.query<{ id: string }>('select id from rag_indexed_documents where id = any ($1::uuid[])', [[...ids]]),
  )
  return new Set(open.map((row) => row.id))
}

async function findFor(call: FunctionCall, { workspace_id, question }: Ask, history: ChatMessage[], by?: Provider) {
  const said: ChatMessage[] = [...history, { role: 'user', content: question.content }]
  const wanted = by ? await wordsToFind(call, by, workspace_id, said) : []
  const found = wanted.length > 0 ? await findPassages(call, workspace_id, wanted) : []
  return found.length > 0 ? found : findPassages(call, workspace_id, [question.content])
}

/** Without a provider, or with nothing to answer from, there is nothing to ask for. */
function plainOf(passages: FoundPassage[], history: ChatMessage[], provider?: Provider): AskHead['plain'] {
  if (passages.length === 0 && (history.length === 0 || !provider)) return 'nothing found'
  return provider ? undefined : 'quoted'
}

/** Its words are read again by whoever looks at the answer, and may. */
function withoutWords({ documentId, entityId, fileName, sourceUrl, place, score }: FoundPassage): AskPassage {
  return { documentId, entityId, fileName, sourceUrl, place, score }
}

async function* write(call: FunctionCall, asked: Ask, messages: AskMessage[], signal: AbortSignal) {
  const provider = hasProvider() ? providerFor(asked.workspace_id, call.backend.database) : undefined
  const said = messages.filter((message) => !asked.removed.includes(message.id))
  const history = saidBefore(said, asked.question.id, await openDocuments(call, said))
  const found = fitting(await findFor(call, asked, history, provider))
  const plain = plainOf(found, history, provider)
  const passages = plain === 'quoted' ? found.slice(0, 3) : found
  const head: AskHead = { sources: passages.map(withoutWords), ...(plain && { plain }) }
  yield head
  const source =
    provider && !plain
      ? streamWords(provider, askMessages(asked.question.content, passages, history), 1500, signal)
      : words(quotedAnswer(passages))
  let content = ''
  const finish = () => saveAnswer(call, asked, { ...asked.answer, role: 'assistant', content, ...head })
  try {
    for await (const piece of source) {
      if (signal.aborted) break
      content += piece
      yield piece
    }
  } catch (error) {
    if (!signal.aborted) throw error
  }
  if (!content && !plain && !signal.aborted) throw new FunctionProblem(502, 'The AI provider gave no answer')
  if (content || plain) await finish()
}

async function* untilDone(key: string, pieces: AsyncGenerator<AskHead | string>) {
  try {
    yield* pieces
  } finally {
    running.delete(key)
  }
}

/**
 * Answers a question from what the company knows, piece by piece, and stores both. It goes on when the page has gone; only
 * who asks to stop ends it.
 */
export default edgeFunction(async (call) => {
  const body = await readBody(call.request, v.union([stop, ask]))
  if ('stop' in body) {
    running.get(`${call.userId} ${body.stop}`)?.abort()
    return { success: true }
  }
  const userId = await requireMember(call, body.workspace_id)
  if (!questionsOfPerson.take(userId)) throw new FunctionProblem(429, 'Too many questions. Wait a minute.')
  const messages = await save(call, body, [{ ...body.question, role: 'user' }])
  const key = `${userId} ${body.answer.id}`
  const control = new AbortController()
  running.set(key, control)
  const signal = AbortSignal.any([control.signal, AbortSignal.timeout(300_000)])
  const pieces = keepGoing(untilDone(key, write(call, body, messages, signal)))
  return streamEvents(pieces, (piece) =>
    typeof piece === 'string' ? { choices: [{ index: 0, delta: { content: piece } }] } : { head: piece },
  )
})
