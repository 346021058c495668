import { useEffect, useEffectEvent, useRef, type ReactNode, type SyntheticEvent } from 'react'

type OnSeen = (percent: number) => void

/** How much of a film was played, in percent. What somebody skips does not count. */
export function playedShare({ played, duration }: Pick<HTMLVideoElement, 'played' | 'duration'>): number {
  if (!(duration > 0 && Number.isFinite(duration))) return 0
  let seconds = 0
  for (let index = 0; index < played.length; index++) seconds += played.end(index) - played.start(index)
  return (seconds / duration) * 100
}

export function SeenFilm({ url, onSeen }: { url: string; onSeen: OnSeen }) {
  const begin = useEffectEvent(() => onSeen(0))
  // Whoever goes on without playing it has seen nothing.
  useEffect(() => begin(), [])
  const tell = ({ currentTarget }: SyntheticEvent<HTMLVideoElement>) => onSeen(playedShare(currentTarget))
  return (
    // People bring their own films, with or without words below them.
    // oxlint-disable-next-line jsx-a11y/media-has-caption
    <video src={url} controls className="w-full rounded-md" onTimeUpdate={tell} onEnded={tell} />
  )
}

/** Tells how much of a text has come into view. */
export function SeenText({ onSeen, children }: { onSeen: OnSeen; children: ReactNode }) {
  const place = useRef<HTMLDivElement>(null)
  const look = useEffectEvent(() => {
    const box = place.current?.getBoundingClientRect()
    if (box && box.height > 0) onSeen(((window.innerHeight - box.top) / box.height) * 100)
  })
  useEffect(() => {
    // A text from the wiki grows when it arrives.
    const size = new ResizeObserver(() => look())
    if (place.current) size.observe(place.current)
    document.addEventListener('scroll', look, { capture: true, passive: true })
    return () => {
      size.disconnect()
      document.removeEventListener('scroll', look, { capture: true })
    }
  }, [])
  return <div ref={place}>{children}</div>
}
