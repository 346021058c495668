import { getAudioContext } from '~/modules/meetings/services/media/speaking'

/** Somebody comes, or knocks. */
export function playRisingChime(): void {
  try {
    const context = getAudioContext()
    const now = context.currentTime
    const [oscillator, gain] = [context.createOscillator(), context.createGain()]
    oscillator.frequency.setValueAtTime(880, now)
    oscillator.frequency.linearRampToValueAtTime(1320, now + 0.12)
    gain.gain.setValueAtTime(0, now)
    gain.gain.linearRampToValueAtTime(0.18, now + 0.02)
    gain.gain.linearRampToValueAtTime(0, now + 0.32)
    oscillator.connect(gain).connect(context.destination)
    oscillator.start(now)
    oscillator.stop(now + 0.34)
  } catch {
    // A browser without sound shows what happened.
  }
}
