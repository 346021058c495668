import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { fillToCss, type FillValue, readFill } from '~/modules/create/services/paint/fillValue'
import { classes } from '~/shared/ui/classes'
import { fieldBox, type FieldSize } from '~/shared/ui/fieldBox'
import { FieldPopover } from '~/shared/ui/FieldPopover'
import { FillPanel } from './FillPanel'

type Props = { size?: FieldSize; label?: string } & (
  | { value: string; onChange: (color: string) => void; disableGradient: true }
  | { value: string | FillValue; onChange: (fill: FillValue) => void; disableGradient?: false }
)

/** A fill in one line, which opens all that can be set of it. */
export function CompactFillPicker(props: Props) {
  const { value, size = 'sm', label } = props
  const { t } = useTranslation('editor')
  const [isOpen, setOpen] = useState(false)
  const fill = typeof value === 'string' ? readFill(value) : value
  const words = label ?? t('fill.title', 'Fill')
  const css = fillToCss(fill)
  return (
    <FieldPopover
      isOpen={isOpen}
      onClose={() => setOpen(false)}
      label={words}
      field={
        <button
          type="button"
          aria-label={words}
          aria-haspopup="dialog"
          aria-expanded={isOpen}
          onClick={() => setOpen(!isOpen)}
          className={classes(fieldBox(size), 'w-full text-start')}
        >
          <span className="size-4 shrink-0 rounded-xs ring-1 ring-foreground/15" style={{ background: css }} />
          <span dir="ltr" className="tnum truncate">
            {fill.type === 'solid' ? css.toUpperCase() : t('fill.gradient', 'Gradient')}
          </span>
        </button>
      }
    >
      <FillPanel
        value={fill}
        disableGradient={props.disableGradient}
        onChange={(next) => (props.disableGradient ? props.onChange(fillToCss(next)) : props.onChange(next))}
      />
    </FieldPopover>
  )
}
