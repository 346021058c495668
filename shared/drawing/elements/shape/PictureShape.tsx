import type { CanvasElement } from '~/shared/drawing/page/element'
import { CroppedImage } from '~/shared/drawing/elements/image/CroppedImage'
import { EllipseShape } from './EllipseShape'
import { outlineOf, ShapeDrawing } from './ShapeDrawing'

const Shape = ({ element }: { element: CanvasElement }) =>
  element.type === 'circle' ? <EllipseShape element={element} /> : <ShapeDrawing element={element} />

/** A shape filled with a picture, which lies between its colour and its outline. */
export function PictureShape({ element, src }: { element: CanvasElement; src: string }) {
  const { width = 0, height = 0, imageCrop, imageObjectFit, stroke, strokeWidth } = element
  return (
    <>
      <Shape element={{ ...element, stroke: undefined }} />
      <div className="absolute inset-0" style={{ clipPath: `path("${outlineOf(element)}")` }}>
        <CroppedImage src={src} crop={imageCrop} frameWidth={width} frameHeight={height} fit={imageObjectFit} />
      </div>
      {stroke && !!strokeWidth && <Shape element={{ ...element, fill: 'transparent' }} />}
    </>
  )
}
