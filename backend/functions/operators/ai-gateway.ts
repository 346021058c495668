import { edgeFunction, FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { answerChat, answerEmbeddings, answerSpeech, answerTranscription } from './gateway/ask'
import { findAsker, type GatewayCall, takeRequest } from './gateway/asker'
import { createBatch, listBatches, readBatch, readResults } from './gateway/batches'
import { answerFromKnowledge } from './gateway/knowledge'
import { listJobs, listUsage, summariseUsage } from './gateway/records'
import { probe, readSettings } from './gateway/settings'
import { createConversationToken, createVoiceAgent, deleteVoiceAgent, listVoiceAgents } from './gateway/voices'

/** What stands in place of `:id` goes to the answer. */
const doors: Record<string, (call: GatewayCall, id: string) => Promise<Response | object> | object> = {
  'POST /v1/chat/completions': answerChat,
  'POST /v1/messages': answerChat,
  'POST /v1/embeddings': answerEmbeddings,
  'POST /v1/audio/speech': answerSpeech,
  'POST /v1/stt/transcriptions': answerTranscription,
  'POST /v1/rag/chat': answerFromKnowledge,
  'GET /v1/usage': listUsage,
  'GET /v1/usage/summary': summariseUsage,
  'GET /v1/jobs': listJobs,
  'GET /v1/settings': readSettings,
  'GET /v1/health': probe,
  'POST /v1/batch': createBatch,
  'GET /v1/batch': listBatches,
  'GET /v1/batch/:id': readBatch,
  'GET /v1/batch/:id/results': readResults,
  'GET /v1/convai/agents': listVoiceAgents,
  'POST /v1/convai/agents': createVoiceAgent,
  'DELETE /v1/convai/agents/:id': deleteVoiceAgent,
  'POST /v1/convai/conversation-token': createConversationToken,
}

/** An id stands third in an address, as in /v1/batch/<id>/results, and fourth below /v1/convai/agents. */
function findDoor(method: string, path: string) {
  const parts = path.replace(/\/$/, '').split('/')
  const whole = doors[`${method} ${parts.join('/')}`]
  if (whole) return { answer: whole, id: '' }
  const at = parts[2] === 'convai' ? 4 : 3
  const id = parts[at]
  const answer = id && doors[`${method} ${parts.with(at, ':id').join('/')}`]
  return answer ? { answer, id: decodeURIComponent(id) } : undefined
}

/** The AI gateway, which answers below /v1. Its refusals have the form that clients of AI services know. */
export default edgeFunction(async (call): Promise<Response | object> => {
  try {
    const asker = await findAsker(call)
    const { method, url } = call.request
    const door = findDoor(method, new URL(url).pathname)
    if (!door) throw new FunctionProblem(404, 'The gateway has no such address')
    if (method === 'POST') takeRequest(asker)
    return await door.answer({ ...call, asker }, door.id)
  } catch (error) {
    if (!(error instanceof FunctionProblem)) throw error
    return Response.json({ error: { message: error.message } }, { status: error.status })
  }
})
