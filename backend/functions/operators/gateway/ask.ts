import * as v from 'valibot'
import { logUse } from '~/backend/functions/core/ai/logUse'
import { checkRequest, longestAnswer, modelFor } from '~/backend/functions/core/ai/models'
import { plainAnswer, writeChatAnswer } from '~/backend/functions/core/ai/plainChat'
import { askProvider, requireAi } from '~/backend/functions/core/ai/provider'
import { FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { readBytes } from '~/backend/server/readText'
import { chatPaths, chatStyleOf } from '~/packages/core/ai/chatStyles'
import { type GatewayCall, gatewayProvider, requireProvider } from './asker'
import { asJob } from './jobs'

const model = v.optional(v.pipe(v.string(), v.maxLength(200)))
const part = v.looseObject({ type: v.string(), text: v.optional(v.string()) })
const message = v.object({
  role: v.picklist(['system', 'user', 'assistant']),
  content: v.union([v.string(), v.array(part)]),
})
const mostTokens = v.optional(
  v.pipe(
    v.number(),
    v.transform((most) => (most >= 1 ? Math.min(most, longestAnswer) : longestAnswer)),
  ),
  longestAnswer,
)
const chat = v.looseObject({
  model,
  messages: v.pipe(v.array(message), v.minLength(1)),
  stream: v.optional(v.boolean()),
  max_tokens: mostTokens,
})

/** Who asks is counted, too, while no provider does it. */
function notePlain({ asker: { workspaceId, personId: userId, application }, backend }: GatewayCall): void {
  const tokens = { input: 0, output: 0 }
  const asked = { workspaceId, userId, application: application ?? undefined, feature: 'ai-gateway', service: 'chat' }
  logUse(backend.database, { ...asked, model: '', tokens, credits: 0, start: performance.now() })
}

/** An answer in words, whole or piece by piece. Without a provider it is plain, and says so. */
export async function answerChat(call: GatewayCall): Promise<Response> {
  const { request, backend, asker } = call
  const body = await readBody(request, chat)
  if (asker.workspaceId) await requireAi(asker.workspaceId, backend.database)
  const provider = gatewayProvider(call)
  if (!provider) {
    return asJob(call, 'chat', undefined, async () => {
      notePlain(call)
      return writeChatAnswer(body, plainAnswer(body.messages))
    })
  }
  body.model = modelFor('chat', body.model)
  checkRequest('chat', body)
  const path = chatPaths[chatStyleOf(body.model)]
  return asJob(call, 'chat', body.model, () => askProvider(provider, path, { body, signal: request.signal }))
}

const words = v.pipe(v.string(), v.nonEmpty('Write something first'), v.maxLength(100_000, 'This text is too long'))
const embeddings = v.object({
  model,
  input: v.union([words, v.pipe(v.array(words), v.minLength(1), v.maxLength(2000))]),
  encoding_format: v.optional(v.picklist(['float', 'base64'])),
  dimensions: v.optional(v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(100_000))),
})

/** Texts as numbers that stand near each other where the texts mean something alike. */
export async function answerEmbeddings(call: GatewayCall): Promise<Response> {
  const body = await readBody(call.request, embeddings)
  const provider = requireProvider(call)
  checkRequest('chat', { model: body.model })
  const { signal } = call.request
  return asJob(call, 'embeddings', body.model, () => askProvider(provider, '/v1/embeddings', { body, signal }))
}

const speech = v.object({
  model,
  input: v.pipe(v.string(), v.nonEmpty('Write something first'), v.maxLength(5000, 'This text is too long')),
  voice: v.pipe(v.string(), v.maxLength(100)),
  response_format: v.optional(v.picklist(['mp3', 'wav', 'opus', 'aac', 'flac'])),
  speed: v.optional(v.pipe(v.number(), v.minValue(0.25), v.maxValue(4))),
})

/** A text that is spoken. */
export async function answerSpeech(call: GatewayCall): Promise<Response> {
  const body = await readBody(call.request, speech)
  const provider = requireProvider(call)
  checkRequest('chat', { model: body.model })
  const { signal } = call.request
  return asJob(call, 'speech', body.model, () => askProvider(provider, '/v1/audio/speech', { body, signal }))
}

const transcription = v.looseObject({
  model,
  /** A data URL, or where the recording lies. */
  audio: v.optional(v.string()),
  audio_url: v.optional(v.pipe(v.string(), v.url())),
  language_code: v.optional(v.string()),
  diarize: v.optional(v.boolean()),
})
const longestRecording = 36_000_000
export const recordingMegabytes = longestRecording / 1_000_000

/** A recording comes as a form with the file and what else is wished, or as JSON that says where it lies. */
async function readRecording({ request }: GatewayCall): Promise<v.InferOutput<typeof transcription>> {
  const type = request.headers.get('content-type') ?? ''
  if (!type.startsWith('multipart/form-data')) return readBody(request, transcription)
  const bytes = await readBytes(request, longestRecording)
  if (!bytes) throw new FunctionProblem(413, 'This recording is too long')
  const form = await new Response(new Uint8Array(bytes), { headers: { 'content-type': type } })
    .formData()
    .catch(() => undefined)
  const file = form?.get('file')
  if (!form || !(file instanceof File)) throw new FunctionProblem(400, 'Choose a recording first')
  const data = Buffer.from(await file.arrayBuffer()).toString('base64')
  const text = (name: string) => {
    const value = form.get(name)
    return typeof value === 'string' && value ? value : undefined
  }
  return {
    model: text('model'),
    audio: `data:${file.type || 'audio/mpeg'};base64,${data}`,
    language_code: text('language_code'),
    diarize: text('diarize') === 'true',
  }
}

/** What is said in a recording. */
export async function answerTranscription(call: GatewayCall): Promise<Response> {
  const { audio_url, audio = audio_url, model, language_code, diarize } = await readRecording(call)
  if (!audio) throw new FunctionProblem(400, 'Choose a recording first')
  const provider = requireProvider(call)
  checkRequest('chat', { model })
  const body = { model, audio, include_timestamps: true, language_code, diarize }
  const { signal } = call.request
  return asJob(call, 'transcription', model, () => askProvider(provider, '/v1/stt/transcribe', { body, signal }))
}
