import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { useChatPreferences } from '~/modules/chat/preferences/useChatPreferences'

type Props = { src: string; alt: string; alwaysAnimate?: boolean }

const isAnimated = (src: string) => /\.(gif|webp|apng)$/i.test(src)

/** The first frame of a moving picture, as a picture that stands still. */
async function captureFirstFrame(src: string): Promise<string> {
  const picture = new Image()
  picture.crossOrigin = 'anonymous'
  picture.src = src
  await picture.decode()
  const canvas = document.createElement('canvas')
  canvas.width = picture.naturalWidth
  canvas.height = picture.naturalHeight
  const context = canvas.getContext('2d')
  if (!context) throw new Error('Canvas 2D context unavailable')
  context.drawImage(picture, 0, 0)
  return canvas.toDataURL('image/png')
}

/** A sign of the workspace as large as the text around it. It moves as the person likes: always, under the pointer, or never. */
export function EmojiImage({ src, alt, alwaysAnimate = false }: Props) {
  const { animateEmojis } = useChatPreferences().preferences.emoji
  const isCalm = useMatchMedia('(prefers-reduced-motion: reduce)')
  const [isOver, setOver] = useState(false)
  const mayMove = !isCalm && animateEmojis !== 'never'
  const moves = mayMove && (alwaysAnimate || animateEmojis === 'always' || isOver)
  const { data: still } = useQuery({
    queryKey: ['first-frame', src],
    queryFn: () => captureFirstFrame(src),
    enabled: isAnimated(src) && !moves,
    staleTime: Infinity,
    retry: false,
  })
  return (
    <img
      src={moves || !isAnimated(src) ? src : (still ?? src)}
      alt={alt}
      loading="lazy"
      decoding="async"
      onPointerEnter={() => setOver(true)}
      onPointerLeave={() => setOver(false)}
      className="inline-block h-[1.4em] w-auto max-w-[3em] object-contain align-text-bottom"
    />
  )
}
