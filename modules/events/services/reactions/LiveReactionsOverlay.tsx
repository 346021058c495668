import { useEffect, useRef, useState } from 'react'
import { joinRoom } from '~/modules/events/services/rooms'
import { type FloatingReaction, withReaction } from './floating'
import { reactionRoom } from './LiveReactionBar'

/** How long an emoji is there, in milliseconds. */
const lasting = 3000

const between = (least: number, most: number) => least + Math.random() * (most - least)

function Floating({ emoji, x, delay }: FloatingReaction) {
  const element = useRef<HTMLSpanElement>(null)
  useEffect(() => {
    const [first, second] = [between(-50, 50), between(-30, 30)]
    const step = (part: number, sway: number, scale: number) => `translate(${sway}px, ${-80 * part}vh) scale(${scale})`
    const rising = element.current?.animate(
      { transform: [step(0, 0, 0.5), step(0.5, first, 1.2), step(1, second, 0.8)], opacity: [1, 1, 0] },
      { duration: 2500, delay: delay * 1000, easing: 'ease-out', fill: 'both' },
    )
    return () => rising?.cancel()
  }, [delay])
  return (
    <span ref={element} style={{ left: `${x}%` }} className="absolute bottom-0 text-[max(3rem,8vh)]">
      {emoji}
    </span>
  )
}

/** Lets the reactions of all guests rise over the whole screen. */
export function LiveReactionsOverlay({ eventId, enabled = true }: { eventId: string; enabled?: boolean }) {
  const [floating, setFloating] = useState<FloatingReaction[]>([])
  useEffect(() => {
    if (!enabled || matchMedia('(prefers-reduced-motion: reduce)').matches) return
    const timers = new Set<ReturnType<typeof setTimeout>>()
    const leave = joinRoom(reactionRoom(eventId), {
      onNews({ event, payload }) {
        if (event !== 'emoji-reaction') return
        const came = Date.now()
        setFloating((before) => withReaction(before, payload))
        const timer = setTimeout(() => {
          timers.delete(timer)
          setFloating((before) => before.filter(({ id }) => Number.parseInt(id, 10) > came))
        }, lasting)
        timers.add(timer)
      },
    })
    return () => {
      leave()
      for (const timer of timers) clearTimeout(timer)
      setFloating([])
    }
  }, [eventId, enabled])
  if (!enabled) return null
  return (
    <div aria-hidden className="pointer-events-none fixed inset-0 z-toast overflow-hidden">
      {floating.map((reaction) => (
        <Floating key={reaction.id} {...reaction} />
      ))}
    </div>
  )
}
