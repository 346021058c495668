export type IntensityStop = { position: number; intensity: number }

/** How strong an effect is at a place, in a soft step from one stop to the next. */
export function intensityAt(stops: IntensityStop[], position: number): number {
  const [first, last] = [stops[0], stops.at(-1)]
  if (!first || !last) return 0
  if (position <= first.position) return first.intensity
  if (position >= last.position) return last.intensity
  const next = stops.findIndex((stop) => stop.position >= position)
  const [lower, upper] = [stops[next - 1] ?? first, stops[next] ?? last]
  const width = upper.position - lower.position
  const share = width === 0 ? 0 : (position - lower.position) / width
  return lower.intensity + share * share * (3 - 2 * share) * (upper.intensity - lower.intensity)
}

const steps = 12

/** The same as a mask: opaque where the effect is full. */
export function paintProfile(gradient: CanvasGradient, stops: IntensityStop[]): CanvasGradient {
  for (let step = 0; step <= steps; step++) {
    const position = step / steps
    gradient.addColorStop(position, `rgba(0, 0, 0, ${intensityAt(stops, position)})`)
  }
  return gradient
}
