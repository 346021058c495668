import { piecesUnderWay, whileUnderWay } from '~/packages/core/boot/workUnderWay'
import { chatBody, chatPaths, chatStyleOf, completionOf, type AIChatRequest, type AICompletion } from './chatStyles'
import { AIGatewayError, ensureGatewayOk, NoAIProviderError, readGatewayAnswer } from './gatewayErrors'
import { gatewayIdentity, getGatewayToken } from './gatewayIdentity'
import { proxyGatewayPoll, proxyGatewayRequest } from './gatewayProxy'
import { gatewayAddress } from './gatewaySettings'
import { readGatewayStream } from './gatewayStream'
import { type AIJob, finishedJob, resultOf } from './finishedJob'
import { isPlainAnswer, isPlainId, noProviderNotice } from './plainAnswer'
import { uploadSpeechFile } from './speech'

export type ImageRequest = {
  prompt: string
  model?: string
  aspect_ratio?: string
  style?: string
  reference_images?: string[]
  num_images?: number
  context?: string
}

/** The finished picture, or the job that makes it. */
export type ImageAnswer = { id?: string; result_url?: string; image_url?: string; actual_credits?: number }

export type FilmRequest = {
  prompt: string
  model?: string
  /** In seconds. */
  duration?: number
  aspectRatio?: string
  style?: string
  /** With which picture it begins. */
  startingImage?: string
  context?: string
  /** Ends the waiting. */
  signal?: AbortSignal
}

export type FilmAnswer = { result_url?: string; actual_credits?: number }

/** What was said, with the times of its words in seconds. Sounds and pauses come with a `type` of their own. */
export type Transcript = { text?: string; words: { type?: string; text: string; start?: number; end?: number }[] }

type Translated = { translated_text: string; detected_language?: string | null }
export type Translation = { text: string; target_language: string; source_language?: string }

/** Straight to the gateway where there is one; undefined when it cannot be reached. */
async function askGateway(path: string, init: RequestInit): Promise<Response | undefined> {
  if (!gatewayAddress) return undefined
  const authorization = `Bearer ${await getGatewayToken()}`
  const headers = { 'content-type': 'application/json', authorization, ...gatewayIdentity() }
  try {
    return await fetch(gatewayAddress + path, { ...init, headers })
  } catch (error) {
    if (init.signal?.aborted) throw error
    return undefined
  }
}

async function checked(answer: Response | undefined): Promise<Response> {
  if (!answer) throw new AIGatewayError('The AI service cannot be reached', 0, 'proxy_error')
  await ensureGatewayOk(answer, 'AI request failed')
  return answer
}

type Asking = { signal?: AbortSignal; feature?: string }

async function send(path: string, body: object, { signal, feature }: Asking = {}): Promise<Response> {
  const direct = await askGateway(path, { method: 'POST', body: JSON.stringify(body), signal })
  return checked(direct ?? (await proxyGatewayRequest(path, feature ? { ...body, _feature: feature } : body, signal)))
}

/** Only the backend knows the company. */
async function sendChat(request: AIChatRequest, isStream: boolean): Promise<Response> {
  const [path, body] = [chatPaths[chatStyleOf(request.model)], chatBody(request, isStream)]
  if (!request.isForCompany) return send(path, body, request)
  const asked = { ...body, _isForCompany: true, _feature: request.feature }
  return checked(await proxyGatewayRequest(path, asked, request.signal))
}

async function complete(request: AIChatRequest): Promise<AICompletion> {
  const answer = await sendChat(request, false)
  return ensureAnswered(completionOf(await readGatewayAnswer(answer)), request)
}

/** Nobody may store or show as an answer what only repeats the question. */
function ensureAnswered<Answer extends { id?: string }>(
  answer: Answer,
  { isChat }: Pick<AIChatRequest, 'isChat'> = {},
) {
  if (!isChat && isPlainId(answer.id)) throw new NoAIProviderError()
  return answer
}

/** Holds back the first words until it is sure that they are an answer. */
async function* answeredOnly(pieces: AsyncIterable<string>): AsyncGenerator<string> {
  let start: string | undefined = ''
  for await (const piece of pieces) {
    if (start === undefined) yield piece
    else {
      start += piece
      if (start.startsWith(noProviderNotice)) throw new NoAIProviderError()
      if (isPlainAnswer(start)) continue
      yield start
      start = undefined
    }
  }
  if (start) yield start
}

async function getJobStatus(jobId: string): Promise<AIJob> {
  const path = `/v1/jobs/${encodeURIComponent(jobId)}`
  const answer = await checked((await askGateway(path, {})) ?? (await proxyGatewayPoll(path)))
  return readGatewayAnswer(answer)
}

const filmWords = {
  failed: 'Video generation failed',
  late: 'Video generation timed out. Please try again.',
}

/** Waits for the finished film, which takes minutes. */
async function generateVideo({ signal, ...film }: FilmRequest): Promise<FilmAnswer> {
  const { aspectRatio: aspect_ratio, startingImage: starting_image, ...others } = film
  const answer = await send('/v1/video/generate', { ...others, aspect_ratio, starting_image }, { signal })
  const started: ImageAnswer & { video_url?: string } = await readGatewayAnswer(answer)
  const { id, result_url = started.video_url, actual_credits } = started
  if (result_url || !id) return { result_url, actual_credits }
  return resultOf(await finishedJob(getJobStatus, id, { most: 450, words: filmWords, signal }))
}

async function* stream(request: AIChatRequest): AsyncGenerator<string> {
  const style = chatStyleOf(request.model)
  const answer = await sendChat(request, true)
  if (answer.headers.get('content-type')?.startsWith('application/json')) {
    // On the way here it was put together again.
    const { content } = ensureAnswered(completionOf(await readGatewayAnswer(answer)), request)
    if (!content) throw new AIGatewayError('The answer is empty', 0, 'client_error')
    yield content
    return
  }
  if (!answer.body) throw new AIGatewayError('No response body', 0, 'client_error')
  const pieces = readGatewayStream(answer.body, style)
  yield* request.isChat ? pieces : answeredOnly(pieces)
}

/** The one way to AI: chat, translation, pictures, films, jobs and speech. Every failure is an `AIGatewayError`. */
export function createAIGatewayClient() {
  return {
    complete: (request: AIChatRequest) => whileUnderWay(() => complete(request)),
    /** The pieces of the answer, as they are written. */
    stream: (request: AIChatRequest) => piecesUnderWay(stream(request)),
    translate: (request: Translation) =>
      whileUnderWay(async () => readGatewayAnswer<Translated>(await send('/v1/translate', request))),
    generateImage: (request: ImageRequest) =>
      whileUnderWay(async () =>
        ensureAnswered(await readGatewayAnswer<ImageAnswer>(await send('/v1/image/generate', request))),
      ),
    /** Writes down what is said in a sound, which comes as a data URL. */
    transcribe: (audio: string, signal?: AbortSignal): Promise<Transcript> =>
      whileUnderWay(async () => {
        const request = { audio, include_timestamps: true }
        const answer = await send('/v1/stt/transcribe', request, { signal })
        const { text, words }: Partial<Transcript> = await readGatewayAnswer(answer)
        if (!Array.isArray(words)) throw new AIGatewayError('The answer has no words', 0, 'client_error')
        return { text, words }
      }),
    getJobStatus,
    generateVideo: (request: FilmRequest) => whileUnderWay(() => generateVideo(request)),
    uploadSpeechFile,
  }
}
