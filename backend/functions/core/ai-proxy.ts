import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'
import { chatPaths, chatStyleOf, wordsOf } from '~/packages/core/ai/chatStyles'
import { knowledgeAnswer, knowledgeModel } from './ai/knowledgeAnswer'
import { plainAnswer, writeChatAnswer } from './ai/plainChat'
import { plainJob, plainJobId } from './ai/plainJobs'
import { askProvider, configuredProvider } from './ai/provider'

const part = v.looseObject({ type: v.string(), text: v.optional(v.string()) })
const message = v.object({
  role: v.picklist(['system', 'user', 'assistant']),
  content: v.union([v.string(), v.array(part)]),
})
const ask = v.looseObject({
  _action: v.picklist(['chat', 'image', 'video', 'stt', 'poll', 'status']),
  _jobId: v.optional(v.pipe(v.string(), v.regex(/^[\w.~-]+$/))),
  model: v.optional(v.string()),
  messages: v.optional(v.array(message)),
  stream: v.optional(v.boolean()),
  prompt: v.optional(v.string(), ''),
  target_language: v.optional(v.string()),
})

const requestsOfPerson = limiter(120, 60_000)
const paths = { image: '/v1/image/generate', video: '/v1/video/generate', stt: '/v1/stt/transcribe' }

/** Passes AI requests to the provider of the platform. Without one it answers plainly what can be answered so. */
export default edgeFunction(async (call) => {
  const { request, userId } = call
  if (!userId) throw new FunctionProblem(401, 'Please sign in to use AI features')
  if (!requestsOfPerson.take(userId)) throw new FunctionProblem(429, 'Too many AI requests. Wait a minute.')
  const { _action: action, _jobId: jobId = '', ...body } = await readBody(request, ask)
  const { messages, prompt } = body
  if (body.model === knowledgeModel && messages) {
    const [task, question] = (['system', 'user'] as const).map((role) =>
      wordsOf(messages.findLast((said) => said.role === role)?.content ?? ''),
    )
    return writeChatAnswer(body, await knowledgeAnswer(call, task ?? '', question ?? ''))
  }
  const provider = configuredProvider()
  if (action === 'status') return { is_connected: provider !== undefined }
  if (action === 'poll') {
    const job = plainJob(jobId)
    if (job) return job
    if (!provider || !jobId) throw new FunctionProblem(404, 'There is no such job')
    return askProvider(provider, `/v1/jobs/${jobId}`, { signal: request.signal })
  }
  if (provider) {
    const chat = messages ? chatPaths[chatStyleOf(body.model)] : '/v1/translate'
    return askProvider(provider, action === 'chat' ? chat : paths[action], { body, signal: request.signal })
  }
  if (action === 'image' || action === 'video') return { id: plainJobId(action, prompt), status: 'queued' }
  // A translation or a transcript made up here would pass for a real one.
  if (!messages) throw new FunctionProblem(503, 'No AI provider is connected')
  return writeChatAnswer(body, plainAnswer(messages))
})
