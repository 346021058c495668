let context: AudioContext | undefined

/** One for the page. Browsers let it sleep until somebody has used the page. */
export function getAudioContext(): AudioContext {
  context ??= new AudioContext()
  if (context.state === 'suspended') void context.resume().catch(() => undefined)
  return context
}

const step = 100

/**
 * Tells ten times a second how loud a track is, from 0 to 255. By a timer: whoever presents from another window is heard, too.
 * Answers how to end it.
 */
export function measureEnergy(track: MediaStreamTrack, tell: (energy: number) => void): () => void {
  const audio = getAudioContext()
  const source = audio.createMediaStreamSource(new MediaStream([track]))
  const analyser = audio.createAnalyser()
  analyser.fftSize = 512
  analyser.smoothingTimeConstant = 0.3
  source.connect(analyser)
  const heard = new Uint8Array(analyser.frequencyBinCount)
  const timer = setInterval(() => {
    analyser.getByteFrequencyData(heard)
    tell(heard.reduce((sum, one) => sum + one, 0) / heard.length)
  }, step)
  return () => {
    clearInterval(timer)
    source.disconnect()
    analyser.disconnect()
  }
}

export type SpeakingRecord = { speaking: boolean; loudSince?: number; lastLoudAt: number }
export const silent: SpeakingRecord = { speaking: false, lastLoudAt: 0 }

const loud = 14
/** A click of the keyboard is shorter; a pause between words, too. */
const shortestWord = 150
const longestPause = 900

export function nextSpeaking(
  before: SpeakingRecord,
  { avgEnergy, now }: { avgEnergy: number; now: number },
): SpeakingRecord {
  if (avgEnergy >= loud) {
    const loudSince = before.loudSince ?? now
    return { speaking: before.speaking || now - loudSince >= shortestWord, loudSince, lastLoudAt: now }
  }
  return { speaking: before.speaking && now - before.lastLoudAt < longestPause, lastLoudAt: before.lastLoudAt }
}

const window = 30

/** How alike two sounds rise and fall, from -1 to 1. */
function likeness(one: number[], other: number[]): number {
  const mean = (values: number[]) => values.reduce((sum, value) => sum + value, 0) / values.length
  const [a, b] = [mean(one), mean(other)]
  let [both, ofOne, ofOther] = [0, 0, 0]
  one.forEach((value, index) => {
    const [x, y] = [value - a, (other[index] ?? 0) - b]
    both += x * y
    ofOne += x * x
    ofOther += y * y
  })
  return ofOne && ofOther ? both / Math.sqrt(ofOne * ofOther) : 0
}

type SameRoomListener = Record<'onSameRoomDetected' | 'onSameRoomCleared', (peerId: string) => void>

/**
 * Finds out who sits in the same room: their microphone hears what one's own hears, at the same time. Sound from the loudspeaker
 * does not count, since the browser takes it out of one's own microphone.
 */
export function createSameRoomDetector(selfId: string, { onSameRoomDetected, onSameRoomCleared }: SameRoomListener) {
  const energies = new Map<string, number[]>()
  let detected: string | undefined
  let alikeFor = 0
  const take = (peerId: string | undefined) => {
    if (peerId === detected) return
    if (detected) onSameRoomCleared(detected)
    detected = peerId
    if (peerId) onSameRoomDetected(peerId)
  }
  return {
    feed(latest: ReadonlyMap<string, number>): void {
      for (const [id, energy] of latest) energies.set(id, [...(energies.get(id) ?? []), energy].slice(-window))
      const own = energies.get(selfId)
      if (!own || own.length < window || Math.max(...own) < loud) return
      // What comes over the net is up to half a second late.
      const isAlike = (heard: number[]) =>
        heard.length === window &&
        Math.max(...heard) >= loud &&
        [1, 2, 3, 4, 5].some((late) => likeness(own.slice(0, window - late), heard.slice(late)) > 0.85)
      const peer = [...energies].find(([id, heard]) => id !== selfId && latest.has(id) && isAlike(heard))?.[0]
      alikeFor = peer ? Math.min(alikeFor + 1, 40) : Math.max(alikeFor - 1, 0)
      take(alikeFor >= 20 ? (peer ?? detected) : alikeFor === 0 ? undefined : detected)
    },
    removePeer(peerId: string): void {
      energies.delete(peerId)
      if (detected === peerId) take(undefined)
    },
  }
}
