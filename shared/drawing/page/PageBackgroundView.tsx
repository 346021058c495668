import type { CSSProperties } from 'react'
import type { PageBackground } from './designPage'
import type { ResolveStorageUrl } from '~/shared/drawing/elements/pictureOf'
import { cssUrl } from '~/shared/drawing/paint/cssUrl'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'

type Props = { background?: PageBackground; resolveStorageUrl?: ResolveStorageUrl }

function pictureStyle(background: PageBackground, resolve?: ResolveStorageUrl): CSSProperties | undefined {
  const {
    type,
    imageStorageKey,
    imageSrc,
    imageSize = 'cover',
    imagePosition = 'center',
    imageOpacity = 100,
  } = background
  const source = (imageStorageKey && resolve?.(imageStorageKey)) || imageSrc
  if (type !== 'image' || !source) return undefined
  return {
    backgroundImage: cssUrl(resolveMediaSrc(source)),
    backgroundSize: imageSize,
    backgroundPosition: imagePosition.replaceAll('-', ' '),
    opacity: imageOpacity / 100,
  }
}

/** The ground of a page, white where nothing is set. */
export function PageBackgroundView({ background = {}, resolveStorageUrl }: Props) {
  const { type, color = '#ffffff', gradient } = background
  const picture = pictureStyle(background, resolveStorageUrl)
  const ground = {
    backgroundColor: color,
    backgroundImage: type === 'gradient' || type === 'image' ? gradient : undefined,
  }
  return (
    <div className="absolute inset-0" style={ground}>
      {picture && <div className="size-full" style={picture} />}
    </div>
  )
}
