import type { CanvasElement } from '~/shared/drawing/page/element'
import { PictureShape } from '~/shared/drawing/elements/shape/PictureShape'
import { ShapeDrawing } from '~/shared/drawing/elements/shape/ShapeDrawing'

/** A titled area. Without a colour of its own it follows the ground on which it lies. */
export function SectionDrawing({ element, src }: { element: CanvasElement; src?: string }) {
  const { fill, name = 'Section' } = element
  const filled: CanvasElement = { ...element, type: 'rectangle' }
  return (
    <>
      {src ? (
        <PictureShape element={filled} src={src} />
      ) : fill ? (
        <ShapeDrawing element={{ borderRadius: 16, ...filled }} />
      ) : (
        <div
          className="absolute inset-0 rounded-xl border-2"
          style={{ background: 'var(--board-section, #fdfdfc)', borderColor: 'var(--board-edge, #dfdfda)' }}
        />
      )}
      <div
        data-section-name
        className="absolute inset-x-0 top-0 truncate px-6 pt-5 pb-2 text-start leading-7 font-semibold"
        style={{
          fontFamily: '"Golos Text", sans-serif',
          fontSize: 21,
          color: fill ? '#121a2b' : 'var(--board-words, #121a2b)',
        }}
      >
        {name}
      </div>
    </>
  )
}
