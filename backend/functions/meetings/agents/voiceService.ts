import * as v from 'valibot'
import { sendOutside } from '~/backend/server/connections/sendOutside'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'

const share = v.pipe(v.number(), v.minValue(0), v.maxValue(1))
const text = (most: number) => v.pipe(v.string(), v.trim(), v.maxLength(most))
const language = v.pipe(v.string(), v.regex(/^[a-z]{2,3}(-[A-Za-z]{2,4})?$/))

/** How an agent is, as its form has it. */
export const agentConfig = v.object({
  name: v.pipe(text(80), v.nonEmpty()),
  description: v.nullish(text(500)),
  agent_role: v.optional(v.pipe(v.string(), v.maxLength(40))),
  reservation_venue_id: v.nullish(v.pipe(v.string(), v.uuid())),
  voice_id: v.nullish(v.pipe(v.string(), v.regex(/^\w{1,64}$/))),
  language,
  /** The main one first. */
  languages: v.pipe(v.array(language), v.maxLength(30)),
  first_message: text(400),
  agent_personality: text(2000),
  stability: share,
  similarity_boost: share,
  confidence_threshold: share,
})
export type AgentConfig = v.InferOutput<typeof agentConfig>

export const hasVoiceService = (): boolean => Boolean(process.env.ELEVENLABS_API_KEY)

/** Asks the voice service; where it has no such agent any more, the answer is undefined. */
async function ask<Answer>(method: string, path: string, body?: object): Promise<Answer | undefined> {
  const answer = await sendOutside(
    { title: 'ElevenLabs' },
    {
      url: `https://api.elevenlabs.io/v1/${path}`,
      method,
      headers: { 'xi-api-key': process.env.ELEVENLABS_API_KEY ?? '', 'content-type': 'application/json' },
      ...(body && { body: JSON.stringify(body) }),
    },
  ).catch(() => undefined)
  if (answer?.status === 404) return undefined
  if (!answer?.ok) throw new FunctionProblem(502, 'The voice service gave no answer. Try again in a moment')
  return answer.json().catch(() => ({}))
}

/** The agent in the words of the service. */
const described = ({ name, agent_personality, first_message, ...config }: AgentConfig) => ({
  name,
  conversation_config: {
    agent: { first_message, language: config.language, prompt: { prompt: agent_personality } },
    tts: {
      // The service has a model for English, and one for all other languages. It refuses agents with the wrong one.
      model_id: config.language.startsWith('en') ? 'eleven_flash_v2' : 'eleven_flash_v2_5',
      ...(config.voice_id && { voice_id: config.voice_id }),
      stability: config.stability,
      similarity_boost: config.similarity_boost,
    },
    language_presets: Object.fromEntries(
      config.languages.filter((code) => code !== config.language).map((code) => [code, { overrides: {} }]),
    ),
  },
})

/** Makes or changes an agent there, and answers its name there. One that is gone is made again. */
export async function keepAgent(config: AgentConfig, known: string | null): Promise<string> {
  const changed = known && (await ask('PATCH', `convai/agents/${encodeURIComponent(known)}`, described(config)))
  if (known && changed) return known
  const made = await ask<{ agent_id?: string }>('POST', 'convai/agents/create', described(config))
  if (!made?.agent_id) throw new FunctionProblem(502, 'The voice service gave no answer. Try again in a moment')
  return made.agent_id
}

export const removeAgent = (known: string) => ask('DELETE', `convai/agents/${encodeURIComponent(known)}`)

type Voices = { voices?: { voice_id: string; name: string; labels?: { accent?: string; gender?: string } }[] }

/** The voices that an agent can have. */
export async function readVoices(): Promise<{ id: string; name: string; about: string }[]> {
  const { voices = [] } = (await ask<Voices>('GET', 'voices')) ?? {}
  return voices.map(({ voice_id, name, labels }) => ({
    id: voice_id,
    name,
    about: [labels?.gender, labels?.accent].filter(Boolean).join(', '),
  }))
}
