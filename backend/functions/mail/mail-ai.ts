import * as v from 'valibot'
import { providerFor, requireAi } from '~/backend/functions/core/ai/provider'
import { requireMember } from '~/backend/functions/essentials/flow/requireMember'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'
import { assistCompose, assistTask, composeRequest, taskRequest } from './writing/assistWriting'
import { replyRequest, suggestReply } from './writing/suggestReply'

const request = v.variant('action', [replyRequest, composeRequest, taskRequest])

const requestsOfPerson = limiter(30, 60_000)

type Answer = { suggestedReply?: string; subject?: string; body?: string; description?: string; error?: string }

/** Helps with the words of mail: drafts a reply, edits or writes a text, describes a task. Without a provider it says so. */
export default edgeFunction(async (call): Promise<Answer> => {
  const asked = await readBody(call.request, request)
  const userId = await requireMember(call, asked.workspace_id)
  await requireAi(asked.workspace_id, call.backend.database)
  if (!requestsOfPerson.take(userId)) throw new FunctionProblem(429, 'Too many requests. Wait a minute')
  const provider = providerFor(asked.workspace_id, call.backend.database)
  if (!provider) return { error: 'AI is not available here yet' }
  if (asked.action === 'suggest_reply') return { suggestedReply: await suggestReply(call, asked, provider) }
  if (asked.action === 'compose_assist') return assistCompose(call, asked, provider)
  return { description: await assistTask(call, asked, provider) }
})
