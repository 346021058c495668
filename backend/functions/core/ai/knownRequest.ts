import { chatPaths } from '~/packages/core/ai/chatStyles'

type Fields = Record<string, unknown>

/** What a request may say, by its path. Whatever else somebody sends, such as how many answers they want, nobody has counted. */
const known: Record<string, string[] | undefined> = {
  [chatPaths.completions]:
    'model messages max_tokens temperature top_p stop stream response_format frequency_penalty presence_penalty seed'.split(
      ' ',
    ),
  [chatPaths.anthropic]: 'model system messages max_tokens temperature top_p top_k stop_sequences stream'.split(' '),
  '/v1/image/generate': 'model prompt aspect_ratio style reference_images num_images context'.split(' '),
  '/v1/video/generate': 'model prompt duration aspect_ratio style starting_image context'.split(' '),
  '/v1/stt/transcribe': 'model audio include_timestamps language_code diarize'.split(' '),
  '/v1/audio/speech': 'model input voice response_format speed'.split(' '),
  '/v1/embeddings': 'model input encoding_format dimensions'.split(' '),
}

const fieldsOf = (value: unknown): Fields => (value !== null && typeof value === 'object' ? (value as Fields) : {})
const pick = (value: unknown, names: string[]): Fields => {
  const given = fieldsOf(value)
  return Object.fromEntries(names.flatMap((name) => (given[name] === undefined ? [] : [[name, given[name]]])))
}

/** A picture stands beside text; there are no other parts. */
function knownPart(part: unknown): Fields[] {
  const { type, text, image_url, source } = fieldsOf(part)
  if (type === 'text') return [{ type, text }]
  if (type === 'image_url') return [{ type, image_url: pick(image_url, ['url', 'detail']) }]
  return type === 'image' ? [{ type, source: pick(source, ['type', 'media_type', 'data', 'url']) }] : []
}

const knownMessage = (message: unknown): Fields => {
  const { role, content } = fieldsOf(message)
  return { role, content: Array.isArray(content) ? content.flatMap(knownPart) : content }
}

/** The longest answer where nobody says how long it may be. */
const usualAnswer = 4096

/** A request as it goes to the provider: only what is known there, and counted. */
export function knownRequest(path: string, body: Fields): Fields {
  const request = pick(body, known[path] ?? [])
  if (!Array.isArray(request.messages)) return request
  const most = Math.max(1, Math.ceil(Number(request.max_tokens) || usualAnswer))
  return { ...request, messages: request.messages.map(knownMessage), max_tokens: most }
}

/** Pictures and films have a price of their own, a film for each ten seconds. */
const prices = { picture: 20_000, film: 500_000 }
/** A picture to look at costs as much however large it is, and a megabyte of sound what a minute does. */
const ofFile = 1500

/** What a known request may cost, in tokens. */
export function costOf(path: string, request: Fields): number {
  if (path === '/v1/image/generate') return prices.picture * Math.max(1, Math.ceil(Number(request.num_images) || 1))
  if (path === '/v1/video/generate') return prices.film * Math.max(1, Math.ceil((Number(request.duration) || 0) / 10))
  const { audio, ...others } = request
  let files = typeof audio === 'string' ? Math.ceil(audio.length / 1_400_000) : 0
  const words = JSON.stringify(others, (_, value: unknown) => {
    const { type } = fieldsOf(value)
    if (type !== 'image_url' && type !== 'image') return value
    files += 1
    return type
  })
  return Math.ceil(words.length / 4 + Number(request.max_tokens ?? usualAnswer) + ofFile * files)
}
