import * as v from 'valibot'
import {
  agentConfig,
  conversationAddress,
  conversationToken,
  hasVoiceService,
  keepAgent,
  listPageAgents,
  readVoices,
  removeAgent,
} from '~/backend/functions/phones/agents/voiceService'
import { FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { type GatewayCall, requireOperator } from './asker'

const { name, description, voice_id, language, agent_role, stability, similarity_boost } = agentConfig.entries
const agent = v.object({
  name,
  description,
  voice_id,
  language,
  agent_role,
  first_message: v.optional(agentConfig.entries.first_message, ''),
  agent_personality: v.optional(agentConfig.entries.agent_personality, ''),
  stability,
  similarity_boost,
})

function requireVoices(call: GatewayCall): void {
  requireOperator(call)
  if (!hasVoiceService()) {
    throw new FunctionProblem(503, 'No voice service is connected. Whoever runs this copy sets ELEVENLABS_API_KEY.')
  }
}

/** An agent to try out. It lives at the voice service alone, and knows nothing of any company. */
export async function createVoiceAgent(call: GatewayCall) {
  requireVoices(call)
  const wanted = await readBody(call.request, agent)
  const config = { ...wanted, languages: [wanted.language], confidence_threshold: 0.7 }
  const agent_id = await keepAgent(config, null, 'page')
  return { agent: { agent_id, name: wanted.name } }
}

export async function listVoiceAgents(call: GatewayCall) {
  requireVoices(call)
  const [data, voices] = await Promise.all([listPageAgents(), readVoices()])
  return { data, voices }
}

async function requireOwn(id: string): Promise<void> {
  const agents = await listPageAgents()
  // The service knows the agents of all workspaces, too.
  if (!agents.some(({ agent_id }) => agent_id === id)) throw new FunctionProblem(404, 'This agent no longer exists')
}

export async function deleteVoiceAgent(call: GatewayCall, id: string) {
  requireVoices(call)
  await requireOwn(id)
  await removeAgent(id)
  return { deleted: true }
}

const conversation = v.object({ agentId: v.pipe(v.string(), v.nonEmpty('Choose an agent first')) })

/** With which a page talks to an agent: the token of the service, and the address for pages that only know sockets. */
export async function createConversationToken(call: GatewayCall) {
  requireVoices(call)
  const { agentId } = await readBody(call.request, conversation)
  await requireOwn(agentId)
  const [token, signed_url] = await Promise.all([conversationToken(agentId), conversationAddress(agentId)])
  return { token, signed_url }
}
