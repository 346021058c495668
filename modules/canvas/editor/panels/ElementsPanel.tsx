import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { DesignAdapter } from '~/modules/canvas/insertion/DesignAdapter'
import { nextColor } from '~/modules/canvas/tools/brush'
import { newShape } from '~/modules/canvas/tools/newElements'
import { ElementsPanel as SharedElementsPanel } from '~/shared/drawing/panels/ElementsPanel'
import { DataElements } from './DataElements'
import { FoundBlocks } from './texts/Blocks'

export function ElementsPanel() {
  const { design, guardedAddElement, pageBox } = useCanvasEditor()
  const add = (shape: string) => {
    const { type, ...fields } = newShape(pageBox(), shape, nextColor(design))
    guardedAddElement(type, fields)
  }
  return (
    <DesignAdapter>
      <SharedElementsPanel onShape={add} more={<DataElements />} found={(words) => <FoundBlocks words={words} />} />
    </DesignAdapter>
  )
}
