/** Tells whoever looks at the screen that they are being filmed. */
export function playStartTone(): void {
  try {
    const context = new AudioContext()
    const { currentTime: now, destination } = context
    const [oscillator, gain] = [context.createOscillator(), context.createGain()]
    oscillator.frequency.setValueAtTime(880, now)
    oscillator.frequency.linearRampToValueAtTime(1200, now + 0.15)
    gain.gain.setValueAtTime(0.4, now)
    gain.gain.exponentialRampToValueAtTime(0.001, now + 0.25)
    oscillator.connect(gain).connect(destination)
    oscillator.start(now)
    oscillator.stop(now + 0.25)
    oscillator.addEventListener('ended', () => setTimeout(() => void context.close(), 500))
  } catch {
    // Without sound the film begins all the same.
  }
}
