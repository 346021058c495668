import { edgeFunction, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { ownOrigins } from '~/backend/server/ownAddress'
import { readText } from '~/backend/server/readText'
import { assistantSubjects } from '~/packages/core/connections/assistantAccess'
import { findAssistant, type Assistant } from './mcp/assistants'
import { callTool, ClosedTool, listTools } from './mcp/callTool'
import * as protocol from './mcp/protocol'

const { ProtocolProblem } = protocol

/** Tells an assistant how it gets a token, or one that opens more. */
function challenge({ backend }: FunctionCall, words: Record<string, string>): HeadersInit {
  const resource_metadata = `${backend.address}/.well-known/oauth-protected-resource/functions/v1/mcp`
  const said = Object.entries({ ...words, resource_metadata }).map(([name, value]) => `${name}="${value}"`)
  return { 'www-authenticate': `Bearer ${said.join(', ')}` }
}

/** What a message asks for; undefined for one that wants no answer. */
async function answer(message: protocol.Message, isPresent: boolean, assistant: Assistant, call: FunctionCall) {
  const { id, method, params = {} } = message
  if (id === undefined || method === undefined) return undefined
  if (method === 'tools/call') {
    const result = await callTool(params, assistant, call)
    return isPresent ? protocol.complete(result) : result
  }
  if (method === 'tools/list') return isPresent ? protocol.complete(listTools(assistant), true) : listTools(assistant)
  if (isPresent && method === 'server/discover') return protocol.complete(protocol.discovery, true)
  if (!isPresent && method === 'initialize') return protocol.shakeHands(params.protocolVersion)
  if (!isPresent && method === 'ping') return {}
  throw new ProtocolProblem('methodNotFound', 'Method not found', { status: isPresent ? 404 : 200 })
}

/**
 * Where assistants read in a workspace for people who allow it, by the Model Context Protocol over HTTP. Each request stands by itself
 * and is answered at once.
 */
export default edgeFunction(async (call) => {
  const { request, backend } = call
  const { headers } = request
  if (request.method !== 'POST') return new Response(null, { status: 405, headers: { allow: 'POST' } })
  const origin = headers.get('origin')
  if (origin && !ownOrigins(backend.address).includes(origin)) return new Response(null, { status: 403 })

  const message = protocol.readMessage(await readText(request, 100_000))
  const token = headers.get('authorization')?.replace(/^Bearer /i, '')
  const assistant = token ? await findAssistant(token, message?.method === 'tools/call', call) : undefined
  const refuse = (status: number, words: string, more?: Record<string, string>) =>
    protocol.refuseWith(
      message?.id,
      new ProtocolProblem('invalidRequest', words, { status }),
      more && challenge(call, more),
    )
  if (!assistant) {
    const scope = assistantSubjects.join(' ')
    return refuse(
      401,
      'This connection has ended. Connect again.',
      token ? { error: 'invalid_token', scope } : { scope },
    )
  }
  if (assistant.isClosed) return refuse(403, 'This workspace is closed to assistants')
  if (!message) return refuse(400, 'This is no message of the protocol')

  try {
    const result = await answer(message, protocol.isPresent(message, headers), assistant, call)
    return result ? protocol.answerWith(message, result) : new Response(null, { status: 202 })
  } catch (error) {
    if (error instanceof ProtocolProblem) return protocol.refuseWith(message.id, error)
    if (error instanceof ClosedTool)
      return refuse(403, error.message, { error: 'insufficient_scope', scope: error.subject })
    throw error
  }
})
