import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { nextColor } from '~/modules/canvas/tools/brush'
import { newShape } from '~/modules/canvas/tools/newElements'
import { ShapeGrid } from '~/modules/create/services/elements/shape/ShapeGrid'
import { DataElements } from './DataElements'
import { SavedBlocks } from './SavedBlocks'

export function ElementsPanel() {
  const { design, guardedAddElement, pageBox } = useCanvasEditor()
  const add = (shape: string) => {
    const { type, ...fields } = newShape(pageBox(), shape, nextColor(design))
    guardedAddElement(type, fields)
  }
  return (
    <div className="min-h-0 flex-1 overflow-y-auto">
      <div className="grid grid-cols-4 gap-2 px-4 pb-4">
        <ShapeGrid onChoose={add} />
        <DataElements />
      </div>
      <SavedBlocks />
    </div>
  )
}
