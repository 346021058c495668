import { useEffect, useRef } from 'react'
import { stripXToTime, type StripMarker } from './stripLayout'
import { peaksPerSecond } from './useSoundPeaks'

type Props = { peaks: Uint8Array; markers: StripMarker[]; from: number; width: number }

const height = 28
const step = 3

/** How loud the film is, below its words. */
export function StripWave({ peaks, markers, from, width }: Props) {
  const canvas = useRef<HTMLCanvasElement>(null)
  useEffect(() => {
    const context = canvas.current?.getContext('2d')
    if (!canvas.current || !context) return
    context.clearRect(0, 0, width, height)
    context.fillStyle = getComputedStyle(canvas.current).color
    for (let x = 0; x < width; x += step) {
      const peak = from + x < 0 ? 0 : (peaks[Math.round(stripXToTime(from + x, markers) * peaksPerSecond)] ?? 0)
      const size = Math.max(1, (peak / 255) * height)
      context.fillRect(x, (height - size) / 2, 1.5, size)
    }
  }, [peaks, markers, from, width])
  return (
    <canvas
      ref={canvas}
      aria-hidden
      width={width}
      height={height}
      style={{ left: from }}
      className="pointer-events-none absolute bottom-1 text-subtle-foreground"
    />
  )
}
