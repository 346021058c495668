import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { nextColor } from '~/modules/canvas/tools/brush'
import { newShape } from '~/modules/canvas/tools/newElements'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { moreShapes, type NamedShape, plainShapes } from '~/shared/drawing/elements/shape/shapeNames'
import { shapePath } from '~/shared/drawing/elements/shape/shapePaths'
import { ElementTile } from '~/shared/drawing/panels/ElementTile'
import { useElementPlacing } from './useElementPlacing'

const side = 32

export const allShapes: NamedShape[] = [...plainShapes, ...moreShapes]

export function Shapes({ shapes }: { shapes: NamedShape[] }) {
  const { t } = useTranslation('editor')
  const { design, pageBox } = useCanvasEditor()
  const { add, replace } = useElementPlacing()
  return (
    <div className="grid grid-cols-[repeat(auto-fill,minmax(44px,1fr))] gap-1">
      {shapes.map(([shape, label]) => {
        const made = () => newShape(pageBox(), shape, nextColor(design))
        return (
          <ElementTile
            key={shape}
            name={t(label.key, label.english)}
            onAdd={(_tile, place) => add(made(), place)}
            onReplace={
              replace &&
              (() => {
                const { type, ...fields } = made()
                replace(type, fields)
              })
            }
          >
            <svg viewBox={`0 0 ${side} ${side}`} width={side} height={side} fill="currentColor" aria-hidden="true">
              <path d={shapePath(shape, side, side)} />
            </svg>
          </ElementTile>
        )
      })}
    </div>
  )
}
