export type Tone = {
  type: OscillatorType
  /** In hertz, one after another. */
  frequencies: number[]
  /** Louder tones want less of the volume. */
  gainScale?: number
  /** In seconds. */
  duration: number
}

const between = 0.1
let context: AudioContext | undefined

/** A short tone, such as for a message that has come. Browsers stay silent until somebody has used the page. */
export function playTone(volume: number, { type, frequencies, gainScale = 0.3, duration }: Tone): void {
  context ??= new AudioContext()
  const { currentTime: now, destination } = context
  const [oscillator, gain] = [context.createOscillator(), context.createGain()]
  oscillator.type = type
  frequencies.forEach((frequency, index) => oscillator.frequency.setValueAtTime(frequency, now + index * between))
  gain.gain.setValueAtTime(volume * gainScale, now)
  gain.gain.exponentialRampToValueAtTime(0.01, now + duration)
  oscillator.connect(gain).connect(destination)
  oscillator.start(now)
  oscillator.stop(now + duration)
}
