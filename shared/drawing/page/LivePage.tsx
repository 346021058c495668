import { type ComponentProps, useLayoutEffect, useRef } from 'react'
import { playAnimation } from '~/shared/drawing/motion/playAnimation'
import { WholePage } from './WholePage'

type Props = Omit<ComponentProps<typeof WholePage>, 'isLive'> & {
  /** It is in view now. Before that, what comes in is not there yet. */
  isPlaying: boolean
}

/** A page as those see it for whom it was made: its links lead somewhere, and what moves comes in. */
export function LivePage({ isPlaying, ...whole }: Props) {
  const { elements } = whole.page
  const sheet = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const playing = elements.flatMap(({ id, animation }) => {
      const box = animation && sheet.current?.querySelector<HTMLElement>(`[data-element-id="${CSS.escape(id)}"]`)
      return (box && playAnimation(box, animation)) || []
    })
    if (!isPlaying) for (const animation of playing) animation.pause()
    return () => playing.forEach((animation) => animation.cancel())
  }, [elements, isPlaying])
  return (
    <div ref={sheet}>
      <WholePage isLive {...whole} />
    </div>
  )
}
