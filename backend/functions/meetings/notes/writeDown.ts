import * as v from 'valibot'
import { askProvider, type Provider } from '~/backend/functions/core/ai/provider'
import type { StoredFiles } from '~/backend/server/storage/storedFiles'
import type { StoredObject } from '~/backend/server/storage/storedObject'

const maybeText = v.fallback(v.nullish(v.string()), null)
const maybeNumber = v.fallback(v.nullish(v.number()), null)
const transcript = v.object({
  text: v.fallback(v.string(), ''),
  words: v.fallback(
    v.array(
      v.object({
        text: v.string(),
        type: maybeText,
        speaker_id: maybeText,
        speaker: maybeText,
        start: maybeNumber,
        end: maybeNumber,
        /** How sure the provider is of it, from 0 to 1, where it says that. */
        confidence: maybeNumber,
      }),
    ),
    [],
  ),
})

type Media = Pick<StoredObject, 'version'> & { metadata: { size: number; mimetype: string } }
type Files = Pick<StoredFiles, 'read'>

/** The sound of a film alone, as it lies in the file: a tenth of its size. Nothing for a film without any. */
async function soundOf(file: Media, files: Files): Promise<{ bytes: Uint8Array; type: string } | undefined> {
  const {
    ALL_FORMATS,
    BufferTarget,
    CustomSource,
    EncodedAudioPacketSource,
    EncodedPacketSink,
    Input,
    MkvOutputFormat,
    Output,
  } = await import('mediabunny')
  const source = new CustomSource({
    getSize: () => file.metadata.size,
    read: (start, end) => files.read(file.version, start, end - 1),
  })
  const track = await new Input({ source, formats: ALL_FORMATS }).getPrimaryAudioTrack()
  const codec = track?.codec
  if (!track || !codec) return undefined
  const target = new BufferTarget()
  const output = new Output({ format: new MkvOutputFormat(), target })
  // Piece by piece as they are: a server has no means to write sound anew.
  const sound = new EncodedAudioPacketSource(codec)
  output.addAudioTrack(sound)
  await output.start()
  const decoderConfig = (await track.getDecoderConfig()) ?? undefined
  for await (const packet of new EncodedPacketSink(track).packets())
    if (packet.timestamp >= 0) await sound.add(packet, { decoderConfig })
  await output.finalize()
  return target.buffer ? { bytes: new Uint8Array(target.buffer), type: 'audio/x-matroska' } : undefined
}

/** What is said in a recording, word by word with times and voices. Nothing where there is no sound. */
export async function writeDown(
  file: Media,
  files: Files,
  provider: Provider,
): Promise<v.InferOutput<typeof transcript> | undefined> {
  const { size, mimetype } = file.metadata
  const sound = mimetype.startsWith('video/')
    ? await soundOf(file, files)
    : {
        bytes: new Uint8Array(await new Response(files.read(file.version, 0, size - 1)).arrayBuffer()),
        type: mimetype,
      }
  if (!sound) return undefined
  const audio = `data:${sound.type};base64,${Buffer.from(sound.bytes).toString('base64')}`
  const body = { audio, include_timestamps: true, diarize: true }
  const answer = await askProvider(provider, '/v1/stt/transcribe', { body, signal: AbortSignal.timeout(600_000) })
  if (!answer.ok) throw new Error(`The AI provider returned no transcript (${answer.status})`)
  return v.parse(transcript, await answer.json())
}
