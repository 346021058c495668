import type { CSSProperties } from 'react'
import type { CanvasElement, OpacityMask } from '~/shared/drawing/page/element'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { cssUrl } from './cssUrl'

type MaskProperty = 'maskImage' | 'maskSize' | 'maskRepeat' | 'maskPosition' | 'maskMode'

/** Older browsers know the properties of masks by their first names only. */
function withTwins(mask: Partial<Record<MaskProperty, string>>): CSSProperties {
  const twins = Object.entries(mask).map(([name, value]) => [
    `Webkit${name.charAt(0).toUpperCase()}${name.slice(1)}`,
    value,
  ])
  return { ...mask, ...Object.fromEntries(twins) }
}

/** How far a soft edge reaches, for one unit of its width. */
const softEdgeReach = 1.5

/** The element fades out towards all four edges. */
export function edgeFeatherMask(width: number | undefined): CSSProperties {
  if (!width || width <= 0) return {}
  const reach = width * softEdgeReach
  const fade = (side: string) =>
    `linear-gradient(to ${side}, transparent 0, black ${reach}px, black calc(100% - ${reach}px), transparent 100%)`
  const image = `${fade('right')}, ${fade('bottom')}`
  // The standard name last: else browsers write the style down with a value that they don't read again.
  return { ...withTwins({ maskImage: image }), WebkitMaskComposite: 'source-in', maskComposite: 'intersect' }
}

function opacityMaskStyle(mask: OpacityMask | undefined): CSSProperties {
  if (!mask?.enabled) return {}
  const stops = `black ${mask.start ?? 0}%, transparent ${mask.end ?? 100}%`
  return withTwins({
    maskImage:
      mask.type === 'radial' ? `radial-gradient(${stops})` : `linear-gradient(${mask.angle ?? 180}deg, ${stops})`,
  })
}

const stretched = '100% 100%'

export function elementMaskStyle({ opacityMask, imageMaskImage: image }: CanvasElement): CSSProperties {
  const fade = opacityMaskStyle(opacityMask)
  if (!image?.enabled || !image.url) return fade
  const size = !image.size || image.size === 'stretch' ? stretched : image.size
  return {
    ...fade,
    ...withTwins({
      maskImage: cssUrl(resolveMediaSrc(image.url)),
      maskSize: size === 'custom' ? `${image.customWidth ?? 100}% ${image.customHeight ?? 100}%` : size,
      maskRepeat: image.repeat ?? 'no-repeat',
      ...(image.mode === 'luminance' && { maskMode: 'luminance' }),
    }),
  }
}
