import { findSilences, silenceRange, type SilenceRange, type SilenceWishes } from './findSilences'
import { loadAutoTrimTranscoder, transcode, type Transcoder } from './transcoder'

const input = 'input.mp4'

/** What the transcoder's log tells of silences. */
export function readSilences(log: string): SilenceRange[] {
  const found: SilenceRange[] = []
  let start: number | undefined
  for (const line of log.split('\n')) {
    const begun = /silence_start: *(-?[\d.]+)/.exec(line)?.[1]
    if (begun !== undefined) start = Math.max(0, Number(begun))
    const ended = /silence_end: *([\d.]+)/.exec(line)?.[1]
    if (ended === undefined || start === undefined) continue
    found.push(silenceRange(start, Number(ended)))
    start = undefined
  }
  return found
}

/** Looks for silences with the transcoder. `isCancelled` is asked after each step. */
async function silencesByTranscoder(
  film: Blob,
  { threshold, minimum }: SilenceWishes,
  tell: (percent: number) => void,
  isCancelled: () => boolean,
  load: () => Promise<Transcoder> = loadAutoTrimTranscoder,
): Promise<SilenceRange[]> {
  const transcoder = await load()
  if (isCancelled()) return []
  await transcoder.writeFile(input, new Uint8Array(await film.arrayBuffer()))
  if (isCancelled()) return []
  tell(20)
  let log = ''
  const listen = ({ message }: { message: string }) => {
    if (message.includes('silence_')) log += `${message}\n`
  }
  transcoder.on('log', listen)
  const filter = `silencedetect=noise=${threshold}dB:d=${minimum}`
  await transcode(transcoder, ['-i', input, '-af', filter, '-f', 'null', '-']).finally(() =>
    transcoder.off('log', listen),
  )
  if (isCancelled()) return []
  tell(80)
  const found = readSilences(log)
  await transcoder.deleteFile(input).catch(() => undefined)
  return found
}

/** Where a film is silent, by the browser's own means where it can read the sound. */
export async function detectSilences(
  film: Blob,
  wishes: SilenceWishes,
  tell: (percent: number) => void,
  isCancelled: () => boolean,
): Promise<SilenceRange[]> {
  const { soundOfFile } = await import('~/shared/recording/sound/soundOfFile')
  const sound = await soundOfFile(film)
  if (isCancelled()) return []
  tell(80)
  return sound ? findSilences(sound, wishes) : silencesByTranscoder(film, wishes, tell, isCancelled)
}
