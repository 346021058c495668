/*
 * Holds the calls to the gateway's HTTP interface, with the shapes of what goes out and comes
 * back. Most calls pass through three steps: `send` adds who asks and fetches, `ask` turns a
 * refusal into a thrown error, and `read` takes the content out of the answer. Calls that stream,
 * return sound or treat refusals differently stop at an earlier step. Live speech makes no request
 * here and only gets an address. The session is looked up for each call, while the base address is
 * fixed when the module loads.
 */
import { type ChatAnswer, chatPaths, chatStyleOf, type ChatStyle, usualModels } from '~/packages/core/ai/chatStyles'
import { readGatewayAnswer } from '~/packages/core/ai/gatewayErrors'
import { getGatewayToken } from '~/packages/core/ai/gatewayIdentity'
import { gatewayAddress } from '~/packages/core/ai/gatewaySettings'
import { backendAddress } from '~/packages/db/backendSettings'
import { refusalWords } from '~/packages/db/refusalWords'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { type RagStreamHandlers, readRagStream } from './ragStream'
import { soundType, withQuery } from './requests'
import type { UsageRow } from './usage'

/** This copy's own gateway, or the one that the settings name. */
const base = (gatewayAddress || backendAddress).replace(/\/+$/, '')

/** Who asks, anew for every request: tokens are renewed, and people change to other workspaces. */
export async function gatewayAuthHeaders(): Promise<Record<string, string>> {
  // Whatever the reason for the failure, the caller sees one message, and no request goes out,
  // since `send` waits for these headers first.
  const token = await getGatewayToken().catch(() => {
    throw new Error('Not authenticated — please sign in')
  })
  // Without a tenant in the session the header is left out altogether rather than sent empty.
  const tenant = getOmnarSession()?.tenant_id
  return { Authorization: `Bearer ${token}`, ...(tenant && { 'x-omnar-tenant-id': tenant }) }
}

/** A refusal in the language of the reader. */
export const inOwnWords = (refusal: string): Promise<string> =>
  (refusalWords.translate?.(refusal) ?? Promise.resolve(refusal)).catch(() => refusal)

/**
 * An error comes either as a plain text or as an object with a message; `refusalOf` decides which
 * of them may be shown.
 */
type Refusal = { error?: string | { message?: string } }

/**
 * Uses up the body of the answer, so nobody can read it afterwards. A plain text in `error` counts
 * only with `takesText`; otherwise the message has to stand in an object. If the body is no JSON
 * or has no usable message, the status is all there is to tell, as in "Request failed (502)".
 */
async function refusalOf(answer: Response, takesText = false): Promise<Error> {
  const { error } = ((await answer.json().catch(() => undefined)) ?? {}) as Refusal
  const message = typeof error === 'object' ? error?.message : takesText ? error : undefined
  if (!message) return new Error(`Request failed (${answer.status})`)
  return new Error(await inOwnWords(message))
}

/**
 * Give either `json` or `body`: if both are there, `json` is sent.
 */
type Send = { method?: string; json?: object; body?: BodyInit; headers?: Record<string, string>; signal?: AbortSignal }

/**
 * Does not look at the status, so a caller has to check `ok` itself or go through `ask`. Without a
 * method, a request with content is a POST and any other a GET. The type of the content is set
 * only for JSON: for a form, fetch has to write it, as it includes the boundary between the
 * fields. Headers from the caller come last and win over the others.
 */
async function send(path: string, { method, json, body, headers, signal }: Send = {}): Promise<Response> {
  return fetch(base + path, {
    method: method ?? (json || body ? 'POST' : 'GET'),
    headers: { ...(await gatewayAuthHeaders()), ...(json && { 'Content-Type': 'application/json' }), ...headers },
    body: json ? JSON.stringify(json) : body,
    signal,
  })
}

/**
 * What comes back from here has an ok status; its body is still unread.
 */
async function ask(path: string, wish?: Send): Promise<Response> {
  const answer = await send(path, wish)
  if (!answer.ok) throw await refusalOf(answer)
  return answer
}

const read = async <Answer>(path: string, wish?: Send): Promise<Answer> => readGatewayAnswer(await ask(path, wish))

/** Asks what a workspace knows. The key opens its knowledge; without one it is one's own workspace. */
export async function streamRagChat(
  apiKey: string,
  message: string,
  handlers: RagStreamHandlers,
  signal?: AbortSignal,
): Promise<void> {
  const headers = { 'x-rag-api-key': apiKey }
  // Uses `send` because a refusal goes to `onError` here instead of being thrown. A request that
  // fails on its way or is aborted before the answer still rejects, so callers need to handle
  // both.
  const answer = await send('/v1/rag/chat', { json: { message, stream: true }, headers, signal })
  if (!answer.ok || !answer.body) return handlers.onError(await refusalOf(answer))
  await readRagStream(answer.body, handlers)
}

type Page = { limit?: number; offset?: number; serviceAppName?: string }
type Span = { startDate?: string; endDate?: string }

export type UsageEntry = {
  id: string
  created_at: string
  job_type: string
  model: string | null
  service_app_name: string | null
  success: boolean
  error_message: string | null
}

/**
 * Turns the names used in the app into those of the address. What is not given is left out of it,
 * so the gateway applies its own defaults, while a limit or offset of 0 is sent.
 */
export const listUsage = ({
  jobType,
  model,
  startDate,
  endDate,
  limit,
  offset,
  serviceAppName,
}: Page & Span & { jobType?: string; model?: string } = {}): Promise<{ data: UsageEntry[] }> =>
  read(
    withQuery('/v1/usage', {
      job_type: jobType,
      model,
      start_date: startDate,
      end_date: endDate,
      limit,
      offset,
      service_app_name: serviceAppName,
    }),
  )

/**
 * The groupings are not checked here, as any text is taken. Unlike the list of entries, the
 * summary has no limit or offset.
 */
export const getUsageSummary = (
  groupBy: string,
  { startDate, endDate, serviceAppName }: Span & Pick<Page, 'serviceAppName'> = {},
): Promise<{ data: UsageRow[] }> =>
  read(
    withQuery('/v1/usage/summary', {
      group_by: groupBy,
      start_date: startDate,
      end_date: endDate,
      service_app_name: serviceAppName,
    }),
  )

export type GatewayJob = {
  id: string
  created_at: string
  finished_at: string | null
  job_type: string
  model: string | null
  status: string
  error_message: string | null
  service_app_name: string | null
}

export const listJobs = ({ status, limit, offset, serviceAppName }: Page & { status?: string } = {}): Promise<{
  data: GatewayJob[]
}> => read(withQuery('/v1/jobs', { status, limit, offset, service_app_name: serviceAppName }))

/**
 * `model` is the id of the default one, which the settings page finds again by comparing it with
 * the ids in `models`.
 */
export type GatewaySettings = {
  isConnected: boolean
  hasVoices: boolean
  model: string
  models: { id: string; kind: string }[]
  limits: {
    tokensPerDay: number
    requestsPerMinute: number
    longestPrompt: number
    longestAnswer: number
    recordingMegabytes: number
  }
  replaced: { purpose: string; model: string; by: string }[]
}

export const readGatewaySettings = (): Promise<GatewaySettings> => read('/v1/settings')

export type Probe = {
  provider: 'ok' | 'error' | 'unknown'
  status?: number | null
  milliseconds?: number
  /** The day from which on no request has failed. */
  since?: string | null
}
export const probeProvider = (): Promise<Probe> => read('/v1/health')

/**
 * The content of a message is either a text or a list of parts, so code that reads it has to tell
 * them apart.
 */
export type ChatRequest = {
  model?: string
  messages: { role: 'system' | 'user' | 'assistant'; content: string | object[] }[]
  temperature?: number
  max_tokens?: number
}

/**
 * Takes the completions path whatever the model is, while the streamed call below picks its path
 * by the style of the model.
 */
export const createChatCompletion = (request: ChatRequest, signal?: AbortSignal): Promise<ChatAnswer> =>
  read(chatPaths.completions, { json: request, signal })

/** The same as it is written, in the style of the model. */
export async function streamChatCompletion(
  request: ChatRequest,
  signal: AbortSignal,
): Promise<{ body: ReadableStream<Uint8Array>; style: ChatStyle }> {
  // The style decides both the path and how the lines of the answer are to be read. It is returned
  // with the body for that reason: readChatAnswer needs the two together.
  const style = chatStyleOf(request.model)
  // `stream` stands after the request's own fields, so nothing in them can switch it off. A
  // refusal is thrown before any of the body is read.
  const { body } = await ask(chatPaths[style], { json: { ...request, stream: true }, signal })
  if (!body) throw new Error('The answer is empty')
  return { body, style }
}

export type SpeechRequest = {
  model?: string
  input: string
  voice: string
  response_format: string
  speed: number
}
/**
 * Returns the answer itself because its content is sound and not JSON. The caller reads the body,
 * and refusals have already been thrown.
 */
export const synthesizeSpeech = (request: SpeechRequest, signal?: AbortSignal): Promise<Response> =>
  ask('/v1/audio/speech', { json: request, signal })

export type EmbeddingRequest = {
  model?: string
  input: string | string[]
  encoding_format: string
  dimensions?: number
}
/**
 * An embedding may be a list of numbers or a text, and every field may be missing, so check before
 * calculating with it.
 */
export type Embeddings = { data?: { embedding?: number[] | string }[] }
export const createEmbeddings = (request: EmbeddingRequest, signal?: AbortSignal): Promise<Embeddings> =>
  read('/v1/embeddings', { json: request, signal })

export type Transcription = { text?: string; words?: object[] }
type SpeechFields = { model?: string; language_code?: string; diarize?: boolean }

export function transcribeSpeechFile(
  file: File,
  fields: SpeechFields = {},
  signal?: AbortSignal,
): Promise<Transcription> {
  const body = new FormData()
  body.set('file', file)
  // A form holds only texts. Without the check, a field that was not given would be sent as the
  // word "undefined"; `diarize: false` does go out, as "false".
  for (const [name, value] of Object.entries(fields)) if (value !== undefined) body.set(name, String(value))
  return read('/v1/stt/transcriptions', { body, signal })
}

type SpeechSource = SpeechFields & { audio_data?: string; audio_format?: string; audio_url?: string }

/**
 * Speech comes in two ways. With `audio_data` the sound is decoded and uploaded as a file, and an
 * `audio_url` beside it is ignored. Without it the remaining fields go out as JSON, among them the
 * address where the sound lies.
 */
export function transcribeSpeech({ audio_data, audio_format, ...fields }: SpeechSource): Promise<Transcription> {
  if (!audio_data) return read('/v1/stt/transcriptions', { json: fields })
  // atob gives one character for each byte, with codes from 0 to 255, so taking the code of each
  // character restores the bytes.
  const bytes = Uint8Array.from(atob(audio_data), (sign) => sign.charCodeAt(0))
  const { model, language_code, diarize } = fields
  // Without a format the type is audio/mpeg; 'wav' becomes audio/wav, and a full type such as
  // video/mp4 stays as it is.
  const file = new File([bytes], 'recording', { type: soundType(audio_format) })
  return transcribeSpeechFile(file, { model, language_code, diarize })
}

export type Batch = {
  id: string
  created_at: string
  model: string
  status: string
  request_count: number
  completed_count: number
  failed_count: number
  finished_at: string | null
}
/**
 * The `custom_id` is also in each BatchResult, which is how a result is matched to its request.
 * Further fields are allowed and sent along unchanged.
 */
export type BatchRequest = { custom_id: string; messages: object[]; [field: string]: unknown }
type NewBatch = { model?: string; requests: BatchRequest[]; completion_window: string; max_tokens: number }

/**
 * Creating and listing share one path: the JSON makes this a POST, and the call without it is a
 * GET.
 */
export const createBatch = (batch: NewBatch): Promise<Batch> => read('/v1/batch', { json: batch })
export const listBatches = (): Promise<{ data: Batch[] }> => read('/v1/batch')

/**
 * Encoding keeps an id within one segment of the path: "a/b" becomes "a%2Fb" and does not lead to
 * another address.
 */
const batchPath = (batchId: string) => `/v1/batch/${encodeURIComponent(batchId)}`
export const getBatch = (batchId: string): Promise<Batch> => read(batchPath(batchId))

export type BatchResult = { custom_id: string; status: string; content: string | null; error: string | null }
export const getBatchResults = (
  batchId: string,
  { limit, offset }: Pick<Page, 'limit' | 'offset'> = {},
): Promise<{ data: BatchResult[] }> => read(withQuery(`${batchPath(batchId)}/results`, { limit, offset }))

export type VoiceAgent = { agent_id: string; name: string }
export type Voice = { id: string; name: string; about: string }
type NewVoiceAgent = {
  name: string
  description?: string
  voice_id: string
  language: string
  agent_role: string
  first_message?: string
  agent_personality?: string
  stability: number
  similarity_boost: number
}

const agentsPath = '/v1/convai/agents'
export const createVoiceAgent = (agent: NewVoiceAgent): Promise<{ agent: VoiceAgent }> =>
  read(agentsPath, { json: agent })
export const listVoiceAgents = (): Promise<{ data: VoiceAgent[]; voices: Voice[] }> => read(agentsPath)
/**
 * The method has to be named, since a request without content would otherwise be a GET.
 */
export const deleteVoiceAgent = (agentId: string): Promise<unknown> =>
  read(`${agentsPath}/${encodeURIComponent(agentId)}`, { method: 'DELETE' })

/** With which a page talks to an agent. */
export async function createConversationToken(agentId: string): Promise<{ token: string; signed_url?: string }> {
  // Goes through `send` and not `ask` because refusals of this path may also come as plain text,
  // which `refusalOf` accepts only when told to.
  const answer = await send('/v1/convai/conversation-token', { json: { agentId } })
  if (!answer.ok) throw await refusalOf(answer, true)
  return readGatewayAnswer(answer)
}

type LiveOptions = {
  model?: string
  languageCode?: string
  diarize?: boolean
  estimatedDurationSeconds?: number
  audioFormat?: string
}

/** Where speech is written down while it is spoken. A socket takes no headers, so who asks stands in the address. */
export function buildLiveSttUrl(options: LiveOptions = {}): string {
  // Without a session both values are undefined and drop out of the address, and the workspace is
  // named only together with a token. Replacing the leading "http" with "ws" serves both schemes,
  // as https becomes wss. `diarize` is sent only when it is true.
  const { omnar_access_token: token, tenant_id } = getOmnarSession() ?? {}
  return withQuery(`${base.replace(/^http/, 'ws')}/v1/stt/live`, {
    model: options.model,
    language_code: options.languageCode,
    diarize: options.diarize ? 'true' : undefined,
    estimated_duration_seconds: options.estimatedDurationSeconds,
    audio_format: options.audioFormat,
    token,
    workspace_id: token ? tenant_id : undefined,
  })
}

/**
 * The model is told to write nothing but the lyrics because `generateLyrics` returns its answer as
 * it is, without cutting off titles or remarks.
 */
const songwriter =
  "You are a professional songwriter. Generate song lyrics based on the user's description. Output ONLY the lyrics — no titles, no labels, no explanation. Use verse/chorus/bridge structure."

export async function generateLyrics(description: string, style?: string, signal?: AbortSignal): Promise<string> {
  // The style is added on a line of its own, and only if there is one: "rain" and "jazz" give
  // "Write lyrics for: rain", then "Style: jazz". Refusals are thrown by the call itself.
  const answer = await createChatCompletion(
    {
      model: usualModels.song,
      temperature: 0.9,
      max_tokens: 1024,
      messages: [
        { role: 'system', content: songwriter },
        { role: 'user', content: `Write lyrics for: ${description}${style ? `\nStyle: ${style}` : ''}` },
      ],
    },
    signal,
  )
  // An answer without choices or content gives an empty text and no error, so the caller has to
  // check for it.
  return answer.choices?.[0]?.message?.content ?? ''
}
