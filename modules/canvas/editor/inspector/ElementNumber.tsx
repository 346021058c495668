import { useTranslation } from '~/packages/core/languages/useTranslation'
import { updateElements } from '~/modules/canvas/commands/changeElements'
import type { Change } from '~/modules/canvas/document/designStore'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { canChangeAny, changeableIds } from '~/modules/canvas/editor/permissions/changeableIds'
import { NumberField } from '~/shared/ui/NumberField'

type Props = {
  label: string
  elements: CanvasElement[]
  read: (element: CanvasElement) => number
  /** The fields that get the number; or a whole change for what does not stand in one field. */
  write?: (value: number, element: CanvasElement) => ElementPatch
  change?: (value: number) => Change
  /** What follows from the number, as part of the same step. */
  onSettle?: (ids: string[]) => void
  /** Something else decides about the number. */
  disabled?: boolean
  /** Stands in the field in place of a long label. */
  mark?: string
  unit?: string
  min?: number
  max?: number
  step?: number
  /** How many steps an arrow key takes with Shift. */
  leap?: number
  decimals?: number
}

/** A number of all chosen elements, empty where they differ. It can be seen at work while it is typed or dragged. */
export function ElementNumber({ label, elements, read, write, change, onSettle, disabled, ...rules }: Props) {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const { pageId } = design.state.get()
  const values = new Set(elements.map((element) => Math.round(read(element) * 100) / 100))
  const [first] = elements
  // A whole change is for the size, which concerns more than a field.
  const fields = (first && write?.(read(first), first)) ?? { width: 0 }
  const ids = () => changeableIds(design, elements, fields)
  const set = (value: number | null) => {
    if (value === null) return
    const made = change?.(value) ?? updateElements(design.store, pageId, ids(), (element) => write?.(value, element))
    design.runLive(made)
  }
  return (
    <NumberField
      inset
      label={label}
      value={values.size === 1 ? ([...values][0] ?? null) : null}
      placeholder={values.size > 1 ? t('text.mixed', 'Mixed') : undefined}
      disabled={disabled || !canChangeAny(design, elements, fields)}
      onChange={set}
      onCommit={() => {
        onSettle?.(ids())
        design.settle()
      }}
      {...rules}
    />
  )
}
