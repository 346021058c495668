import type { CSSProperties } from 'react'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { cssUrl } from '~/shared/drawing/paint/cssUrl'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'

const sizes: Record<string, CSSProperties> = {
  cover: { backgroundSize: 'cover' },
  contain: { backgroundSize: 'contain', backgroundRepeat: 'no-repeat' },
  fill: { backgroundSize: '100% 100%' },
  tile: { backgroundSize: 'auto', backgroundRepeat: 'repeat' },
}

const positions: Record<string, string> = {
  top: 'center top',
  bottom: 'center bottom',
  left: 'left center',
  right: 'right center',
  'top-left': 'left top',
  'top-right': 'right top',
  'bottom-left': 'left bottom',
  'bottom-right': 'right bottom',
}

/** A picture that is half transparent or mirrored lies in a layer of its own; any other needs none. */
export function imageLayerStyle(element: CanvasElement): CSSProperties | undefined {
  const { type, imageSrc, imageOpacity = 100, imageFlipH, imageFlipV, imageSize, imagePosition } = element
  if (type !== 'image' || !imageSrc || (imageOpacity >= 100 && !imageFlipH && !imageFlipV)) return undefined
  return {
    position: 'absolute',
    inset: 0,
    pointerEvents: 'none',
    opacity: imageOpacity / 100,
    backgroundImage: cssUrl(resolveMediaSrc(imageSrc)),
    backgroundPosition: positions[imagePosition ?? ''] ?? 'center center',
    ...(sizes[imageSize ?? ''] ?? sizes.cover),
    ...((imageFlipH || imageFlipV) && {
      transform: `scale(${imageFlipH ? -1 : 1}, ${imageFlipV ? -1 : 1})`,
      transformOrigin: 'center',
    }),
  }
}
