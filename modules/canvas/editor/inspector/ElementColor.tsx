import { updateElements } from '~/modules/canvas/commands/changeElements'
import type { CanvasElement, ElementPatch } from '~/modules/create/services/page/element'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { canChangeAny, changeableIds } from '~/modules/canvas/editor/permissions/changeableIds'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { readColor } from '~/packages/core/brand/readColor'
import { colorSwatches } from './usedColors'

type Props = {
  label: string
  elements: CanvasElement[]
  read: (element: CanvasElement) => unknown
  write: (color: string) => ElementPatch
  onlySwatch?: boolean
}

/** A colour of all chosen elements, with those that the design uses at hand. */
export function ElementColor({ label, elements, read, write, onlySwatch }: Props) {
  const { design } = useCanvasEditor()
  const { store, state } = design
  const color = read(elements[0] ?? { id: '', type: 'rectangle' })
  const set = (next: string) => {
    const ids = changeableIds(design, elements, write(next))
    design.runLive(updateElements(store, state.get().pageId, ids, write(next)))
  }
  return (
    <ColorPicker
      label={label}
      hideLabel
      size="sm"
      withOpacity
      onlySwatch={onlySwatch}
      disabled={!canChangeAny(design, elements, write('#000000'))}
      value={(typeof color === 'string' && readColor(color)) || '#000000'}
      swatches={colorSwatches(store.pages.get())}
      onChange={set}
      onCommit={design.settle}
    />
  )
}
