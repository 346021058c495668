const ringsFor = 500
const comesEvery = 2000
const volume = 0.15

type Player = { context: AudioContext; oscillators: OscillatorNode[]; timer: ReturnType<typeof setInterval> }
let player: Player | undefined

/** Rings until it is stopped: half a second of every two. The page has one ringtone, however often it is begun. */
export function startRingtone(): void {
  if (player) return
  stopRingtone()
  try {
    const context = new AudioContext()
    // Before the first click on a page the browser keeps it silent.
    if (context.state === 'suspended') void context.resume().catch(() => undefined)
    const gain = context.createGain()
    gain.gain.value = 0
    gain.connect(context.destination)
    const oscillators = [440, 480].map((frequency) => {
      const oscillator = context.createOscillator()
      oscillator.type = 'sine'
      oscillator.frequency.value = frequency
      oscillator.connect(gain)
      oscillator.start()
      return oscillator
    })
    const ring = () => {
      try {
        gain.gain.setValueAtTime(volume, context.currentTime)
        gain.gain.setValueAtTime(0, context.currentTime + ringsFor / 1000)
      } catch {
        // The next one comes in two seconds.
      }
    }
    ring()
    player = { context, oscillators, timer: setInterval(ring, comesEvery) }
  } catch (error) {
    console.warn('[ringtone] Failed to create ringtone:', error)
  }
}

export function stopRingtone(): void {
  const ended = player
  player = undefined
  if (!ended) return
  clearInterval(ended.timer)
  for (const oscillator of ended.oscillators) oscillator.stop()
  void ended.context.close().catch(() => undefined)
}
