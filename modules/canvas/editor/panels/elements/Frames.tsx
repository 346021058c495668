import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { newFrame } from '~/modules/canvas/tools/newFrame'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { NamedShape } from '~/shared/drawing/elements/shape/shapeNames'
import { shapePath } from '~/shared/drawing/elements/shape/shapePaths'
import { ElementTile } from '~/shared/drawing/panels/ElementTile'
import { FramePreviewPicture } from './FramePreviewPicture'
import { useElementPlacing } from './useElementPlacing'

const side = 48

/** Places for pictures, which show them in a shape. */
export function Frames({ shapes }: { shapes: NamedShape[] }) {
  const { t } = useTranslation('editor')
  const { pageBox } = useCanvasEditor()
  const { add, replace } = useElementPlacing()
  return (
    <div className="grid grid-cols-[repeat(auto-fill,minmax(56px,1fr))] gap-1">
      {shapes.map(([shape, label]) => {
        const name = t('frames.shaped', 'Frame: {{shape}}', { shape: t(label.key, label.english) })
        const made = () => newFrame(pageBox(), shape, name)
        return (
          <ElementTile
            key={shape}
            name={name}
            onAdd={(_tile, place) => add(made(), place)}
            onReplace={
              replace &&
              (() => {
                const { type, ...fields } = made()
                replace(type, fields)
              })
            }
          >
            <FramePreviewPicture id={shape} clipPath={shapePath(shape, side, side)} />
          </ElementTile>
        )
      })}
    </div>
  )
}
