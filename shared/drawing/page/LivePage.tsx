import { type ComponentProps, useLayoutEffect, useRef } from 'react'
import { pageMovements } from '~/shared/drawing/motion/pageMotion'
import { playAnimation, playBack } from '~/shared/drawing/motion/playAnimation'
import { WholePage } from './WholePage'

type Props = Omit<ComponentProps<typeof WholePage>, 'isLive'> & {
  /** It is in view now. Before that, what comes in is not there yet. */
  isPlaying: boolean
  /** Milliseconds after which what came in goes out again. */
  leavesAfter?: number
}

/** A page as those see it for whom it was made: its links lead somewhere, and what moves comes in. */
export function LivePage({ isPlaying, leavesAfter, ...whole }: Props) {
  const { elements, defaultAnimation, animateTogether } = whole.page
  const sheet = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const playing = pageMovements({ elements, defaultAnimation, animateTogether }).flatMap(({ id, animation }) => {
      const box = sheet.current?.querySelector<HTMLElement>(`[data-element-id="${CSS.escape(id)}"]`)
      return (box && playAnimation(box, animation)) || []
    })
    if (!isPlaying) for (const animation of playing) animation.pause()
    const leaving = leavesAfter === undefined ? undefined : setTimeout(() => playing.forEach(playBack), leavesAfter)
    return () => {
      clearTimeout(leaving)
      playing.forEach((animation) => animation.cancel())
    }
  }, [elements, defaultAnimation, animateTogether, isPlaying, leavesAfter])
  return (
    <div ref={sheet}>
      <WholePage isLive {...whole} />
    </div>
  )
}
