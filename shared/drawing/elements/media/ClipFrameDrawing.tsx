import { Image } from 'lucide-react'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { CroppedImage } from '~/shared/drawing/elements/image/CroppedImage'
import { shapePath } from '~/shared/drawing/elements/shape/shapePaths'
import { adjustmentStyle, vignetteOverlayStyle } from '~/shared/drawing/paint/adjustments'
import { cornersOf } from '~/shared/drawing/paint/corners'
import { placePathData } from '~/shared/drawing/vectors/paths/pathData'

function outline(element: CanvasElement): string {
  const { clipFrameConfig: frame = {}, width = 0, height = 0 } = element
  const [, , viewWidth = 0, viewHeight = 0] = (frame.customViewBox ?? '').split(/[\s,]+/).map(Number)
  if (frame.shape !== 'custom' || !frame.customPath) return shapePath(frame.shape, width, height, cornersOf(element))
  return viewWidth && viewHeight
    ? placePathData(frame.customPath, width / viewWidth, height / viewHeight)
    : frame.customPath
}

/** A place for a picture: the picture cut to the frame's shape, or the empty frame. */
export function ClipFrameDrawing({ element, src }: { element: CanvasElement; src: string }) {
  const { clipFrameConfig: frame = {}, width = 0, height = 0, imageCrop, imageFilters, adjustments, alt } = element
  const vignette = vignetteOverlayStyle(adjustments?.vignette)
  const ground = {
    clipPath: `path("${outline(element)}")`,
    background: src ? undefined : (frame.placeholderFill ?? '#e2e8f0'),
  }
  return (
    <div className="absolute inset-0 flex items-center justify-center" style={ground}>
      {src ? (
        <CroppedImage
          src={src}
          alt={alt ?? ''}
          crop={imageCrop}
          frameWidth={width}
          frameHeight={height}
          fit={frame.imageObjectFit}
          filterStyle={adjustmentStyle(imageFilters, adjustments)}
        />
      ) : (
        <Image
          aria-hidden="true"
          strokeWidth={1.5}
          style={{ width: '30%', height: '30%', color: '#475569', opacity: frame.placeholderIconOpacity ?? 0.4 }}
        />
      )}
      {src && vignette && <div style={vignette} />}
    </div>
  )
}
