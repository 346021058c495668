import { useTranslation } from '~/packages/core/languages/useTranslation'
import { readFill } from '~/shared/drawing/paint/fillValue'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { FillPanel } from './FillPanel'

type Props = {
  open: boolean
  onOpenChange: (open: boolean) => void
  value: string | null
  onChange: (color: string) => void
  /** Takes the fill away. */
  onClear: () => void
  title?: string
}

/** The colour of something, picked in a dialog where there is no room beside it. */
export function FillPickerDialog({ open, onOpenChange, value, onChange, onClear, title }: Props) {
  const { t } = useTranslation('common')
  if (!open) return null
  const close = () => onOpenChange(false)
  return (
    <Dialog title={title ?? t('fillPicker.title', 'Color')} onClose={close}>
      <div className="flex flex-col items-center gap-4 select-none">
        <FillPanel
          disableGradient
          value={readFill(value ?? '#ffffff')}
          onChange={({ color }) => color && onChange(color)}
        />
        <Button
          variant="ghost"
          onClick={() => {
            onClear()
            close()
          }}
        >
          {t('fillPicker.clear', 'No fill')}
        </Button>
      </div>
    </Dialog>
  )
}
