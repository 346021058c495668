import { useEffect, useEffectEvent, useRef } from 'react'
import { spokenWordsIn } from '~/packages/core/documents/wordsIn'

type Props = {
  text: string
  /** In words a minute. */
  speed: number
  textSize: number
  isMirrored: boolean
  isRunning: boolean
}

/** In words a minute: how fast the text runs before the speed is set. */
const usual = 100

/** The words beside the lens. The browser moves them by itself: while a film is made nothing is drawn anew. */
export function Teleprompter({ text, speed, textSize, isMirrored, isRunning }: Props) {
  const moved = useRef<HTMLDivElement>(null)
  const running = useRef<Animation>(undefined)
  const drive = useEffectEvent((animation: Animation) => {
    animation.updatePlaybackRate(speed / usual)
    if (isRunning) animation.play()
    else animation.pause()
  })
  useEffect(() => {
    const box = moved.current
    if (!box) return undefined
    // Larger letters take more room, and the same time.
    const part = running.current?.effect?.getComputedTiming().progress ?? 0
    const duration = (Math.max(1, spokenWordsIn(text)) / usual) * 60_000
    const animation = box.animate([{ translate: '0 0' }, { translate: `0 ${-box.offsetHeight}px` }], {
      duration,
      fill: 'both',
    })
    animation.currentTime = part * duration
    running.current = animation
    drive(animation)
    return () => animation.cancel()
  }, [text, textSize])
  useEffect(() => {
    if (running.current) drive(running.current)
  }, [speed, isRunning])
  return (
    <div
      className="pointer-events-none absolute inset-x-0 top-0 h-[31%] max-md:top-14"
      style={{
        transform: isMirrored ? 'scaleX(-1)' : undefined,
        // The line that is read stands out, wherever the text is by now.
        maskImage:
          'linear-gradient(transparent, rgb(0 0 0 / .45) 14%, rgb(0 0 0 / .45) 22%, black 30%, black 58%, rgb(0 0 0 / .6) 66%, rgb(0 0 0 / .6) 84%, transparent)',
      }}
    >
      <div className="h-full overflow-hidden px-7 pt-[22%] text-center font-medium text-balance text-white">
        <div ref={moved} className="whitespace-pre-line wrap-anywhere" style={{ fontSize: textSize, lineHeight: 1.33 }}>
          {text}
        </div>
      </div>
    </div>
  )
}
