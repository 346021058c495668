import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Change } from '~/modules/canvas/document/designStore'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { NumberField } from '~/shared/ui/NumberField'
import { useElementChange } from './useElementChange'

type Props = {
  label: string
  elements: CanvasElement[]
  read: (element: CanvasElement) => number
  /** The fields that get the number; or a whole change for what does not stand in one field. */
  write?: (value: number, element: CanvasElement) => ElementPatch
  change?: (value: number) => Change
  /** What marked words have, in place of what the elements say; null where they differ. */
  shown?: number | null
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
export function ElementNumber({ label, elements, read, write, change, shown, disabled, ...rules }: Props) {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const [first] = elements
  // A whole change is for the size, which concerns more than a field.
  const { canChange, changeLive, settle } = useElementChange(
    elements,
    (first && write?.(read(first), first)) ?? { width: 0 },
  )
  const values = new Set(elements.map((element) => Math.round(read(element) * 100) / 100))
  const value = shown === undefined ? (values.size === 1 ? ([...values][0] ?? null) : null) : shown
  const set = (next: number | null) => {
    if (next === null) return
    const made = change?.(next)
    if (made) design.runLive(made)
    else changeLive((_now, start) => write?.(next, start) ?? {})
  }
  return (
    <NumberField
      inset
      label={label}
      value={value}
      placeholder={value === null && first ? t('text.mixed', 'Mixed') : undefined}
      disabled={disabled || !canChange}
      onChange={set}
      onCommit={settle}
      {...rules}
    />
  )
}
