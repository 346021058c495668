import { WebSocketServer } from 'ws'

const agents = new Map()
const tools = []
const sockets = new WebSocketServer({ noServer: true })

/** Greets as it is told, hears every sound as a wish for a table, and says what came of it: first it looks that up, then it books. */
function talk(socket) {
  const send = (message) => socket.send(JSON.stringify(message))
  const speak = (agent_response) => {
    send({ type: 'agent_response', agent_response_event: { agent_response } })
    send({ type: 'audio', audio_event: { audio_base_64: 'c291bmQ=', event_id: 1 } })
  }
  const ask = (tool_name, parameters) =>
    send({ type: 'client_tool_call', client_tool_call: { tool_name, tool_call_id: tool_name, parameters } })
  let heard = 0
  socket.on('message', (data) => {
    const { type, dynamic_variables, user_audio_chunk, result } = JSON.parse(String(data))
    // An account that is used up is heard of only here.
    if (dynamic_variables?.greeting === 'Used up') return socket.close()
    if (type === 'conversation_initiation_client_data') speak(dynamic_variables.greeting)
    if (user_audio_chunk) {
      const user_transcript = 'A table for two tomorrow at seven, please'
      send({ type: 'user_transcript', user_transcription_event: { user_transcript } })
      if (heard++ === 0) ask('look_up', { question: user_transcript })
      else ask('book_table', { guest_name: 'Kari', party_size: '2', date: '2030-05-31', time: '19:00' })
    }
    if (type === 'client_tool_result') speak(result)
  })
}

/** Reads every text aloud as the same short sound, has one voice for agents, and leads their talks. Only the right key lets somebody in. */
export default {
  answers: { 'api.elevenlabs.io': undefined },
  connect: (request, socket, head) => sockets.handleUpgrade(request, socket, head, talk),
  receive({ method, headers }, path, bytes) {
    if (headers['xi-api-key'] !== 'kiln') return { status: 401, body: { detail: 'invalid_api_key' } }
    if (path.endsWith('/v1/voices'))
      return { body: { voices: [{ voice_id: 'warm', name: 'Warm', labels: { gender: 'female', accent: 'british' } }] } }
    if (path.endsWith('/convai/conversation/get-signed-url'))
      return { body: { signed_url: 'wss://api.elevenlabs.io/v1/convai/conversation?token=1' } }
    if (path.endsWith('/convai/tools')) {
      if (method === 'POST') tools.push({ id: `tool${tools.length}`, ...JSON.parse(String(bytes)) })
      return { body: method === 'POST' ? tools.at(-1) : { tools } }
    }
    if (path.endsWith('/convai/conversation/token')) return { body: { token: 'talk' } }
    if (path.endsWith('/user/subscription'))
      return {
        body: { character_count: 41_200, character_limit: 100_000, next_character_count_reset_unix: 1_900_000_000 },
      }
    if (path.endsWith('/convai/agents'))
      return { body: { agents: Array.from(agents, ([agent_id, about]) => ({ agent_id, ...about })) } }
    const [, agent] = /\/convai\/agents\/(\w+)$/.exec(path) ?? []
    if (!agent) return { body: { spoken: true } }
    if (agent === 'create') {
      const agent_id = `agent${agents.size}`
      const { name, tags } = JSON.parse(String(bytes))
      agents.set(agent_id, { name, tags })
      return { body: { agent_id } }
    }
    if (!agents.has(agent)) return { status: 404 }
    if (method === 'DELETE') agents.delete(agent)
    return { body: { agent_id: agent } }
  },
}
