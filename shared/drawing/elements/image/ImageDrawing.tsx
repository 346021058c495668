import type { CSSProperties } from 'react'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { clipPathCss } from '~/shared/drawing/elements/boxStyleOf'
import { adjustmentStyle, vignetteOverlayStyle } from '~/shared/drawing/paint/adjustments'
import { CroppedImage } from './CroppedImage'
import { isNeutralCrop } from './imageCrop'
import { InlineSvgArtwork } from './InlineSvgArtwork'
import { imageLayerStyle } from './imageLayerStyle'

/** Where the picture lies in a box that its clip path cuts out. */
function innerBox({ clipPathImageOffset: offset, width = 0, height = 0 }: CanvasElement) {
  if (!offset) return { place: { left: 0, top: 0, width: '100%', height: '100%' }, width, height }
  const { x, y, width: innerWidth, height: innerHeight } = offset
  return { place: { left: x, top: y, width: innerWidth, height: innerHeight }, width: innerWidth, height: innerHeight }
}

/** A cropped picture can not be a layer, which knows no crop. */
const ownLook = ({ imageOpacity = 100, imageFlipH, imageFlipV }: CanvasElement): CSSProperties => ({
  opacity: imageOpacity < 100 ? imageOpacity / 100 : undefined,
  transform: imageFlipH || imageFlipV ? `scale(${imageFlipH ? -1 : 1}, ${imageFlipV ? -1 : 1})` : undefined,
})

export function ImageDrawing({ element, src }: { element: CanvasElement; src: string }) {
  const { adjustments, imageFilters, imageCrop, imageObjectFit, objectFit, alt } = element
  const imageSize = element.imageSize ?? imageObjectFit ?? objectFit
  const layer = isNeutralCrop(imageCrop) ? imageLayerStyle({ ...element, imageSize, imageSrc: src }) : undefined
  const filterStyle = adjustmentStyle(imageFilters, adjustments)
  const vignette = vignetteOverlayStyle(adjustments?.vignette)
  const { place, width, height } = innerBox(element)
  if (element.svgContent && !src) return <InlineSvgArtwork element={element} />
  return (
    <div
      className="absolute inset-0 overflow-hidden"
      style={{ borderRadius: 'inherit', clipPath: element.type === 'image' ? clipPathCss(element) : undefined }}
    >
      {layer ? (
        <>
          <span className="sr-only">{alt}</span>
          <div style={{ ...layer, ...filterStyle }} />
        </>
      ) : (
        src && (
          <div className="absolute overflow-hidden" style={{ ...place, ...ownLook(element) }}>
            <CroppedImage
              src={src}
              alt={alt ?? ''}
              crop={imageCrop}
              frameWidth={width}
              frameHeight={height}
              fit={imageObjectFit ?? objectFit}
              filterStyle={filterStyle}
            />
          </div>
        )
      )}
      {vignette && <div style={vignette} />}
    </div>
  )
}
