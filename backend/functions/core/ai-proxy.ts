/*
 * Each request passes the same gates in order: sign-in, the person's rate, the form of the body,
 * then the workspace and its use of AI. Only a status question is answered before a workspace is
 * looked up. Questions to the knowledge model branch off next and need no provider. The rest goes
 * to the provider if there is one, by a path that depends on the action, and otherwise gets a
 * plain answer, a plain job or a refusal.
 */
import * as v from 'valibot'
import { businessFacts } from '~/backend/functions/knowledge/documents/businessFacts'
import { edgeFunction, FunctionProblem, readBody, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'
import { chatPaths, chatStyleOf, wordsOf } from '~/packages/core/ai/chatStyles'
import { knowledgeAnswer, knowledgeModel } from './ai/knowledgeAnswer'
import { checkRequest, longestAnswer, modelFor } from './ai/models'
import { plainAnswer, writeChatAnswer } from './ai/plainChat'
import { plainJob, plainJobId } from './ai/plainJobs'
import { askProvider, hasProvider, providerFor, requireAi, spendingWorkspace } from './ai/provider'
import { translateText } from './ai/translateText'

/**
 * Loose, so that fields such as a picture's address survive the check.
 */
const part = v.looseObject({ type: v.string(), text: v.optional(v.string()) })
/**
 * Unlike a part, a message keeps only these two fields.
 */
const message = v.object({
  role: v.picklist(['system', 'user', 'assistant']),
  content: v.union([v.string(), v.array(part)]),
})
/**
 * Fields not listed here are kept and stay in the body. Too high a `max_tokens` is lowered to the
 * longest answer, while one below 1 is refused.
 */
const ask = v.looseObject({
  _action: v.picklist(['chat', 'image', 'video', 'stt', 'poll', 'status']),
  _isForCompany: v.optional(v.boolean(), false),
  _feature: v.optional(v.pipe(v.string(), v.regex(/^[a-z-]{1,60}$/))),
  _jobId: v.optional(v.pipe(v.string(), v.regex(/^[\w.~-]+$/))),
  model: v.optional(v.string()),
  messages: v.optional(v.array(message)),
  stream: v.optional(v.boolean()),
  prompt: v.optional(v.string(), ''),
  system: v.optional(v.string()),
  text: v.optional(v.string()),
  max_tokens: v.optional(
    v.pipe(
      v.number(),
      v.minValue(1),
      v.transform((most) => Math.min(most, longestAnswer)),
    ),
  ),
  target_language: v.optional(v.string()),
})

/** Words help everybody in their daily work, such as mail and tickets. Pictures and films are for people with the right to AI. */
async function requireRight({ asCaller }: FunctionCall, workspaceId: string): Promise<void> {
  // The id is compared as text, so a value that is no valid id finds no row instead of failing in
  // the database.
  const asked = `select from my_workspaces('ai', 'view') id where id::text = $1`
  const [place] = await asCaller((sql) => sql.query(asked, [workspaceId]))
  if (!place) throw new FunctionProblem(403, 'You may not make images and videos with AI in this workspace')
}

/**
 * A use is taken before the body is read, so polls, status questions and malformed requests count
 * as well.
 */
const requestsOfPerson = limiter(120, 60_000)
const paths = { image: '/v1/image/generate', video: '/v1/video/generate', stt: '/v1/stt/transcribe' }
/** How uses are counted for which the page has no name of its own. */
const features: Partial<Record<string, string>> = {
  image: 'generate-image',
  video: 'generate-video',
  stt: 'transcribe-speech',
  chat: 'write-text',
}

/** Passes AI requests to the provider of the platform. Without one it answers plainly what can be answered so. */
export default edgeFunction(async (call) => {
  const { request, userId } = call
  if (!userId) throw new FunctionProblem(401, 'Please sign in to use AI features')
  if (!requestsOfPerson.take(userId)) throw new FunctionProblem(429, 'Too many AI requests. Wait a minute')
  const {
    _action: action,
    _jobId: jobId = '',
    _isForCompany: isForCompany,
    _feature,
    ...body
  } = await readBody(request, ask)
  const { messages, prompt } = body
  if (action === 'status') return { is_connected: hasProvider() }
  const workspaceId = await spendingWorkspace(call)
  await requireAi(workspaceId, call.backend.database)
  if (body.model === knowledgeModel && messages) {
    // Only the last message of each role is used; a missing one becomes an empty text.
    const [task, question] = (['system', 'user'] as const).map((role) =>
      wordsOf(messages.findLast((said) => said.role === role)?.content ?? ''),
    )
    return writeChatAnswer(body, await knowledgeAnswer(call, task ?? '', question ?? ''), 'found')
  }
  if (action === 'image' || action === 'video') await requireRight(call, workspaceId)
  // A chat without messages is a translation, and is counted as one unless the page names its
  // feature.
  const feature = _feature ?? (action === 'chat' && !messages ? 'translate-text' : features[action])
  const provider = providerFor(workspaceId, call.backend.database, feature)
  if (action === 'poll') {
    // Jobs made up without a provider are recognised by their id. They come first, so they can
    // still be polled once a provider is there.
    const job = plainJob(jobId)
    if (job) return job
    if (!provider || !jobId) throw new FunctionProblem(404, 'There is no such job')
    return askProvider(provider, `/v1/jobs/${jobId}`, { signal: request.signal })
  }
  if (provider) {
    // Where `modelFor` gives nothing, the model asked for stays. The check comes after this, so it
    // sees the model that is really sent.
    const model = modelFor(action, body.model)
    if (model) body.model = model
    checkRequest(action, body)
    const { signal } = request
    if (action !== 'chat') return askProvider(provider, paths[action], { body, signal })
    if (!messages) return translateText(provider, body.text ?? '', body.target_language ?? 'en', signal)
    // Every conversation goes out with a limit, also when the page set none.
    const limited = { ...body, max_tokens: body.max_tokens ?? longestAnswer }
    const facts = isForCompany ? await businessFacts(call, workspaceId) : []
    const style = chatStyleOf(body.model)
    // Completions take the facts as messages ahead of the others. The other styles take a single
    // system text: the first fact, a blank line, then the page's own. Without the latter, `trim`
    // removes the blank line.
    if (style === 'completions') limited.messages = [...facts, ...messages]
    else if (facts[0]) limited.system = [wordsOf(facts[0].content), body.system ?? ''].join('\n\n').trim()
    return askProvider(provider, chatPaths[style], { body: limited, signal })
  }
  // No work is started. The id is made from the action and the prompt, and a later poll hands it
  // to `plainJob`.
  if (action === 'image' || action === 'video') return { id: plainJobId(action, prompt), status: 'queued' }
  // A translation or a transcript made up here would pass for a real one.
  if (!messages) throw new FunctionProblem(503, 'AI is not available here yet')
  return writeChatAnswer(body, plainAnswer(messages))
})
