const agents = new Set()

/** Reads every text aloud as the same short sound, and has one voice for agents. Only the right key lets somebody in. */
export default {
  answers: { 'api.elevenlabs.io': undefined },
  receive({ method, headers }, path) {
    if (headers['xi-api-key'] !== 'kiln') return { status: 401, body: { detail: 'invalid_api_key' } }
    if (path.endsWith('/v1/voices'))
      return { body: { voices: [{ voice_id: 'warm', name: 'Warm', labels: { gender: 'female', accent: 'british' } }] } }
    const [, agent] = /\/convai\/agents\/(\w+)$/.exec(path) ?? []
    if (!agent) return { body: { spoken: true } }
    if (agent === 'create') {
      const agent_id = `agent${agents.size}`
      agents.add(agent_id)
      return { body: { agent_id } }
    }
    if (!agents.has(agent)) return { status: 404 }
    if (method === 'DELETE') agents.delete(agent)
    return { body: { agent_id: agent } }
  },
}
