import { useTranslation } from 'react-i18next'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { shapePath } from '~/modules/create/services/elements/shape/shapePaths'
import { nextColor } from '~/modules/canvas/tools/brush'
import { newShape } from '~/modules/canvas/tools/newElements'
import { type Text, text } from '~/packages/core/text'
import { SavedBlocks } from './SavedBlocks'

const shapes: [string, Text][] = [
  ['rectangle', text('editor:shape.rectangle', 'Rectangle')],
  ['ellipse', text('editor:shape.ellipse', 'Circle')],
  ['triangle', text('editor:shape.triangle', 'Triangle')],
  ['diamond', text('editor:shape.diamond', 'Diamond')],
  ['pentagon', text('editor:shape.pentagon', 'Pentagon')],
  ['hexagon', text('editor:shape.hexagon', 'Hexagon')],
  ['star', text('editor:shape.star', 'Star')],
  ['heart', text('editor:shape.heart', 'Heart')],
]

export function ElementsPanel() {
  const { t } = useTranslation('editor')
  const { design, guardedAddElement, pageBox } = useCanvasEditor()
  return (
    <div className="min-h-0 flex-1 overflow-y-auto">
      <div className="grid grid-cols-4 gap-2 px-4 pb-4">
        {shapes.map(([shape, label]) => {
          const name = t(label.key, label.english)
          return (
            <button
              key={shape}
              type="button"
              title={name}
              aria-label={name}
              onClick={() => {
                const { type, ...fields } = newShape(pageBox(), shape, nextColor(design))
                guardedAddElement(type, fields)
              }}
              className="flex aspect-square items-center justify-center rounded-md text-foreground/80 hover:bg-hover hover:text-foreground"
            >
              <svg viewBox="0 0 32 32" width={32} height={32} fill="currentColor" aria-hidden="true">
                <path d={shapePath(shape, 32, 32)} />
              </svg>
            </button>
          )
        })}
      </div>
      <SavedBlocks />
    </div>
  )
}
