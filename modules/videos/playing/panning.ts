let context: AudioContext | undefined
const panners = new WeakMap<HTMLMediaElement, StereoPannerNode>()

/** Moves a sound to one side, -100 to 100. One that always stood in the middle plays without any of it. */
export function panTo(media: HTMLMediaElement, pan: number): void {
  let panner = panners.get(media)
  if (!panner && pan === 0) return
  context ??= new AudioContext()
  if (!panner) {
    panner = context.createStereoPanner()
    context.createMediaElementSource(media).connect(panner).connect(context.destination)
    panners.set(media, panner)
  }
  if (context.state === 'suspended') void context.resume().catch(() => undefined)
  const value = Math.max(-1, Math.min(1, pan / 100))
  if (panner.pan.value !== value) panner.pan.value = value
}
