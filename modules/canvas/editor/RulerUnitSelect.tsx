/*
 * Draws the small corner button that shows the unit of the rulers and opens a menu to change it.
 * Both the current unit and the way to set it come from `useRulers`, so nothing is kept here.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { useCanvasEditor } from './CanvasEditorContext'
import { useRulers } from './useRulers'

/** Where the rulers meet: what they measure in. */
export function RulerUnitSelect() {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const { isShown, unit, set } = useRulers(design)
  // Without rulers there is no corner to fill, so the button goes with them.
  if (!isShown) return null
  // The short forms are at once the values handed to `set` and the text on the button, so they are
  // not translated; the labels are.
  const entries = [
    {
      label: t('studio:projects.pixelsPx', 'Pixels (px)'),
      checked: unit === 'px',
      onSelect: () => set({ unit: 'px' }),
    },
    {
      label: t('canvas.ruler.millimetersMm', 'Millimeters (mm)'),
      checked: unit === 'mm',
      onSelect: () => set({ unit: 'mm' }),
    },
    {
      label: t('canvas.ruler.centimetersCm', 'Centimeters (cm)'),
      checked: unit === 'cm',
      onSelect: () => set({ unit: 'cm' }),
    },
    { label: t('canvas.ruler.inchesIn', 'Inches (in)'), checked: unit === 'in', onSelect: () => set({ unit: 'in' }) },
  ]
  // On narrow screens the button is hidden by style alone, even while the rulers count as shown.
  return (
    <div className="absolute top-0 left-0 size-6 max-md:hidden" dir="ltr">
      <DropdownMenu
        align="start"
        entries={entries}
        trigger={
          <button
            type="button"
            aria-label={t('guides.unit', 'Unit of the rulers')}
            className="size-full border-r border-b bg-card text-2xs text-muted-foreground hover:bg-hover hover:text-foreground"
          >
            {unit}
          </button>
        }
      />
    </div>
  )
}
