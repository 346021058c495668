import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { fillToCss, type FillValue, readFill } from '~/shared/drawing/paint/fillValue'
import { classes } from '~/shared/ui/classes'
import { fieldBox, type FieldSize } from '~/shared/ui/fieldBox'
import { FieldPopover } from '~/shared/ui/FieldPopover'
import { FillPanel } from './FillPanel'

type Props = {
  size?: FieldSize
  label?: string
  disabled?: boolean
  /** The colours that the work has already. */
  used?: string[]
  /** Before those of the brand. */
  isUsedFirst?: boolean
  /** Once a change is finished: for editors, which keep a history. */
  onCommit?: () => void
} & (
  | { value: string; onChange: (color: string) => void; disableGradient: true }
  | { value: string | FillValue; onChange: (fill: FillValue) => void; disableGradient?: false }
)

/** A fill in one line, which opens all that can be set of it. */
export function CompactFillPicker(props: Props) {
  const { value, size = 'sm', label, disabled, used, isUsedFirst, onCommit } = props
  const { t } = useTranslation('editor')
  const [isOpen, setOpen] = useState(false)
  const fill = typeof value === 'string' ? readFill(value) : value
  const words = label ?? t('fill.title', 'Fill')
  const css = fillToCss(fill)
  const nameOf = () => {
    if (fill.type !== 'solid') return t('fill.gradient', 'Gradient')
    return css === 'transparent' ? t('fill.none', 'None') : css.toUpperCase()
  }
  return (
    <FieldPopover
      isOpen={isOpen}
      onClose={() => setOpen(false)}
      label={words}
      field={
        <button
          type="button"
          aria-label={`${nameOf()}, ${words}`}
          aria-haspopup="dialog"
          aria-expanded={isOpen}
          disabled={disabled}
          onClick={() => setOpen(!isOpen)}
          className={classes(fieldBox(size), 'w-full text-start disabled:opacity-50')}
        >
          <span className="size-4 shrink-0 rounded-xs ring-1 ring-foreground/15" style={{ background: css }} />
          <span dir="ltr" className="tnum truncate">
            {nameOf()}
          </span>
        </button>
      }
    >
      <FillPanel
        value={fill}
        used={used}
        isUsedFirst={isUsedFirst}
        onCommit={onCommit}
        disableGradient={props.disableGradient}
        onChange={(next) => (props.disableGradient ? props.onChange(fillToCss(next)) : props.onChange(next))}
      />
    </FieldPopover>
  )
}
