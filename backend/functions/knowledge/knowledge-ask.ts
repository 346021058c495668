/*
 * Stores a question and streams its answer while it is made, or stops an answer that is under way.
 * The stored messages are filtered for pages closed to AI and become the history from which a
 * provider answers; without a provider the answer is a plain one. The stream carries a head, then
 * pieces of text, then a head with the final origin. The handle for stopping exists before the
 * writing begins and is released when it ends.
 */
import * as v from 'valibot'
import { streamEvents } from '~/backend/functions/core/ai/plainChat'
import { hasProvider, providerFor, requireAi } from '~/backend/functions/core/ai/provider'
import { requireMember } from '~/backend/functions/essentials/flow/requireMember'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'
import type { AskHead, AskMessage } from '~/packages/core/ai/askMessages'
import { answerBy, answerPlainly } from './ask/answer'
import { basisOfAll, closedTo, originOf, saidBefore } from './ask/conversation'
import { withoutWords } from './ask/findPassages'
import { keepGoing } from './ask/keepGoing'
import { stopAnswer, stoppable } from './ask/stoppedAnswers'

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

const save = ({ asCaller }: FunctionCall, { session_id, workspace_id, name }: Ask, messages: AskMessage[]) =>
  asCaller(async (sql) => {
    // The whole conversation comes back, and the answer builds on it. Null becomes a 404 before a
    // stream has begun.
    const [row] = await sql.query<{ saved: AskMessage[] | null }>(
      'select save_ai_messages($1, $2::jsonb, p_workspace_id => $3, p_name => $4) as saved',
      [session_id, JSON.stringify(messages), workspace_id, name],
    )
    if (!row?.saved) throw new FunctionProblem(404, 'This conversation no longer exists')
    return row.saved
  })

/** The finished answer takes its place, unless the conversation was deleted meanwhile. */
const saveAnswer = ({ asCaller }: FunctionCall, { session_id, removed }: Ask, answer: AskMessage) =>
  asCaller((sql) =>
    sql.query('select save_ai_messages($1, $2::jsonb, $3)', [session_id, JSON.stringify([answer]), removed]),
  )

/** Earlier answers may say what stands on pages that are kept out of AI since. */
async function sayable({ asCaller }: FunctionCall, workspaceId: string, messages: AskMessage[]) {
  const kept = await asCaller((sql) =>
    sql.query<{ id: string }>('select documents_without_ai($1, $2) as id', [workspaceId, basisOfAll(messages)]),
  )
  return closedTo(
    messages,
    kept.map(({ id }) => id),
  )
}

const nothingSaid = { role: 'assistant', content: '', plain: 'stopped' } as const

async function* write(call: FunctionCall, asked: Ask, messages: AskMessage[], stopped: AbortSignal) {
  const { workspace_id, question, removed } = asked
  // Ends at the person's stop or after five minutes. `stopped` alone tells later which of the two
  // it was.
  const signal = AbortSignal.any([stopped, AbortSignal.timeout(300_000)])
  const provider = hasProvider() ? providerFor(workspace_id, call.backend.database) : undefined
  // Messages that are to be replaced stay out of the history now, but are handed over for removal
  // only with the saved answer.
  const left = messages.filter((message) => !removed.includes(message.id))
  const before = saidBefore(await sayable(call, workspace_id, left), question.id)
  const { passages, words, plain } = provider
    ? await answerBy(provider, call, workspace_id, question.content, before.history, signal)
    : await answerPlainly(call, workspace_id, question.content)
  const sources = passages.map(withoutWords)
  // When nothing was found the sources still go out in the head, but the answer rests on none of
  // them.
  const used = plain === 'nothing found' ? [] : sources.map(({ documentId }) => documentId)
  // An answer that is not plain also inherits the basis of earlier ones: [a, b] used and [b, c]
  // before give [a, b, c].
  const restsOn = [...new Set([...used, ...(plain ? [] : before.restsOn)])]
  const head: AskHead = { sources, restsOn, ...(plain && { plain }) }
  yield head
  let content = ''
  try {
    for await (const piece of words) {
      // Leaves the loop without an error, so the text gathered so far is still saved below.
      if (signal.aborted) break
      content += piece
      yield piece
    }
  } catch (error) {
    // After an abort an error is taken as its consequence. Before one it is passed on, and nothing
    // is saved.
    if (!signal.aborted) throw error
  }
  // Without text, a stop by the person ends quietly, while a timeout or a silent provider becomes
  // a 502.
  if (!content && !plain) {
    if (!stopped.aborted) throw new FunctionProblem(502, 'The AI provider gave no answer')
    // A former answer stays.
    if (removed.length === 0) await saveAnswer(call, asked, { ...asked.answer, ...nothingSaid })
    return
  }
  // Spread last when saving, so what the finished text shows wins over the first head.
  const origin: AskHead = plain ? head : originOf(content, sources, before)
  await saveAnswer(call, asked, { ...asked.answer, role: 'assistant', content, ...head, ...origin })
  yield origin
}

async function* untilDone(pieces: AsyncGenerator<AskHead | string>, end: () => void) {
  try {
    yield* pieces
  } finally {
    // Runs after a normal end, an error or an early return of the consumer, once the generator has
    // begun.
    end()
  }
}

/**
 * Answers a question from what the company knows, piece by piece, and stores both. It goes on when the page has gone; only
 * who asks to stop ends it.
 */
export default edgeFunction(async (call) => {
  const body = await readBody(call.request, v.union([stop, ask]))
  if ('stop' in body) {
    // The key joins person and answer, as it does when the answer starts, so people can stop only
    // their own. Somebody not signed in gets the same reply without effect.
    if (call.userId) await stopAnswer(call.backend.database, `${call.userId} ${body.stop}`)
    return { success: true }
  }
  const userId = await requireMember(call, body.workspace_id)
  await requireAi(body.workspace_id, call.backend.database)
  // Asked after membership and AI, so a request refused there does not use up a question.
  if (!questionsOfPerson.take(userId)) throw new FunctionProblem(429, 'Too many questions. Wait a minute')
  const stopping = await stoppable(call.backend.database, `${userId} ${body.answer.id}`)
  try {
    const messages = await save(call, body, [{ ...body.question, role: 'user' }])
    const pieces = keepGoing(untilDone(write(call, body, messages, stopping.signal), stopping.end))
    return streamEvents(pieces, (piece) =>
      typeof piece === 'string' ? { choices: [{ index: 0, delta: { content: piece } }] } : { head: piece },
    )
  } catch (error) {
    // Covers a failure while the question is saved or the stream is set up. Later errors arise
    // inside the generator, where `untilDone` releases the handle.
    stopping.end()
    throw error
  }
})
