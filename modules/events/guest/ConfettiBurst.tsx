import { useEffect, useRef, useState } from 'react'
import { classes } from '~/shared/ui/classes'

type Piece = { id: number; x: number; color: string; delay: number; size: number; rotation: number }

const palette = ['bg-amber', 'bg-red', 'bg-blue', 'bg-green', 'bg-pink', 'bg-purple']

const between = (least: number, most: number) => least + Math.random() * (most - least)

const newPieces = (): Piece[] =>
  Array.from({ length: 50 }, (_, id) => ({
    id,
    x: between(0, 100),
    color: palette[id % palette.length]!,
    delay: between(0, 0.5),
    size: between(4, 12),
    rotation: between(0, 360),
  }))

function Falling({ x, color, delay, size, rotation }: Piece) {
  const element = useRef<HTMLSpanElement>(null)
  useEffect(() => {
    const turn = rotation + between(0, 720)
    const step = (y: string, sway: number, angle: number) => `translate(${sway}px, ${y}) rotate(${angle}deg)`
    const middle = (rotation + turn) / 2
    const falling = element.current?.animate(
      {
        transform: [
          step('-20px', 0, rotation),
          step('50vh', between(-50, 50), middle),
          step('calc(100vh + 50px)', between(-30, 30), turn),
        ],
        opacity: [1, 1, 0],
      },
      { duration: between(2500, 3500), delay: delay * 1000, easing: 'ease-in', fill: 'both' },
    )
    return () => falling?.cancel()
  }, [delay, rotation])
  return (
    <span
      ref={element}
      style={{ left: `${x}%`, width: size, height: size * 1.5 }}
      className={classes('absolute top-0', color)}
    />
  )
}

/** Lets confetti fall over the whole screen, again and again while `trigger` stays. Nothing moves for who wants it so. */
export function ConfettiBurst({ trigger, duration = 3000 }: { trigger: boolean; duration?: number }) {
  const [pieces, setPieces] = useState<Piece[]>([])
  const isRunning = pieces.length > 0
  useEffect(() => {
    if (!trigger || isRunning || matchMedia('(prefers-reduced-motion: reduce)').matches) return
    const start = setTimeout(() => setPieces(newPieces()))
    return () => clearTimeout(start)
  }, [trigger, isRunning])
  useEffect(() => {
    if (!isRunning) return
    const timer = setTimeout(() => setPieces([]), duration)
    return () => clearTimeout(timer)
  }, [isRunning, duration])
  return (
    <div aria-hidden className="pointer-events-none fixed inset-0 z-toast overflow-hidden">
      {pieces.map((piece) => (
        <Falling key={piece.id} {...piece} />
      ))}
    </div>
  )
}
