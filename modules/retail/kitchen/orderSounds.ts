import { text, type Text } from '~/packages/core/text'

/** The gain at a moment after the start of a tone, reached at once or along a ramp. */
type Step = [ramp: 'set' | 'lin' | 'exp', value: number, at: number]

type Tone = {
  type: OscillatorType
  /** When it begins, in seconds. */
  start: number
  frequency: Step[]
  /** Shares of the volume; what fades out ends at a fixed value. */
  gain: Step[]
  stop: number
}

const silence = 0.01
const sine = (start: number, frequency: Step[], gain: Step[], stop: number): Tone => ({
  type: 'sine',
  start,
  frequency,
  gain,
  stop,
})

/** Made on the spot, without any file. */
const voices: Record<string, Tone[]> = {
  'classic-ding': [
    sine(
      0,
      [
        ['set', 800, 0],
        ['exp', 600, 0.3],
      ],
      [
        ['set', 0.4, 0],
        ['exp', silence, 0.5],
      ],
      0.5,
    ),
  ],
  'kitchen-bell': [0, 0.12].map((start) =>
    sine(
      start,
      [
        ['set', 1200, 0],
        ['exp', 800, 0.1],
      ],
      [
        ['set', 0, 0],
        ['lin', 0.5, 0.01],
        ['exp', silence, 0.15],
      ],
      0.15,
    ),
  ),
  chime: [523.25, 659.25, 783.99].map((note, place) =>
    sine(
      place / 10,
      [['set', note, 0]],
      [
        ['set', 0, 0],
        ['lin', 0.25, 0.02],
        ['exp', silence, 0.6],
      ],
      0.6,
    ),
  ),
  beep: [
    {
      type: 'square',
      start: 0,
      frequency: [['set', 880, 0]],
      gain: [
        ['set', 0.2, 0],
        ['set', 0.2, 0.15],
        ['exp', silence, 0.2],
      ],
      stop: 0.2,
    },
  ],
  'alert-tone': [
    sine(
      0,
      [
        ['set', 600, 0],
        ['lin', 900, 0.15],
        ['lin', 1200, 0.3],
      ],
      [
        ['set', 0.35, 0],
        ['exp', silence, 0.5],
      ],
      0.5,
    ),
  ],
  ping: [
    sine(
      0,
      [
        ['set', 1000, 0],
        ['exp', 500, 0.2],
      ],
      [
        ['set', 0.25, 0],
        ['exp', silence, 0.25],
      ],
      0.25,
    ),
  ],
  doorbell: [659.25, 523.25].map((note, place) =>
    sine(
      place / 4,
      [['set', note, 0]],
      [
        ['set', 0, 0],
        ['lin', 0.35, 0.02],
        ['exp', silence, 0.4],
      ],
      0.4,
    ),
  ),
}

export const soundTypes: { value: string; label: Text }[] = [
  { value: 'classic-ding', label: text('retail:sound.ding', 'Classic ding') },
  { value: 'kitchen-bell', label: text('retail:sound.bell', 'Kitchen bell') },
  { value: 'chime', label: text('retail:sound.chime', 'Chime') },
  { value: 'beep', label: text('retail:sound.beep', 'Beep') },
  { value: 'alert-tone', label: text('retail:sound.alert', 'Alert') },
  { value: 'ping', label: text('retail:sound.ping', 'Ping') },
  { value: 'doorbell', label: text('retail:sound.doorbell', 'Doorbell') },
  { value: 'none', label: text('retail:sound.none', 'No sound') },
]

let context: AudioContext | undefined

function follow(param: AudioParam, steps: Step[], start: number, scale = 1): void {
  for (const [ramp, value, at] of steps) {
    const time = start + at
    if (ramp === 'set') param.setValueAtTime(value * scale, time)
    else if (ramp === 'lin') param.linearRampToValueAtTime(value * scale, time)
    else param.exponentialRampToValueAtTime(value, time)
  }
}

/** Plays a sound at once, also over another one. A browser without sound stays silent. */
export function playOrderSound(sound: string, volume: number): void {
  if (sound === 'none') return
  try {
    context ??= new AudioContext()
    if (context.state === 'suspended') void context.resume().catch(() => undefined)
    const now = context.currentTime
    for (const tone of (Object.hasOwn(voices, sound) && voices[sound]) || []) {
      const [oscillator, gain] = [context.createOscillator(), context.createGain()]
      oscillator.type = tone.type
      follow(oscillator.frequency, tone.frequency, now + tone.start)
      follow(gain.gain, tone.gain, now + tone.start, volume)
      oscillator.connect(gain).connect(context.destination)
      oscillator.start(now + tone.start)
      oscillator.stop(now + tone.start + tone.stop)
    }
  } catch (error) {
    console.warn('Failed to play notification sound:', error)
  }
}
