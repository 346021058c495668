import type { LucideIcon } from 'lucide-react'
import { Suspense, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { Button } from '~/shared/ui/Button'
import { readColor } from '~/packages/core/brand/readColor'
import { FieldPopover } from '~/shared/ui/FieldPopover'
import type { Option } from '~/shared/ui/options'
import { Tooltip } from '~/shared/ui/Tooltip'
import { keepFocus } from './keepFocus'

const ColorPanel = lazyPart(() => import('~/shared/ui/ColorPanel').then((file) => file.ColorPanel))

type Props = {
  icon: LucideIcon
  label: string
  /** Nothing where the text has none of its own. */
  color: string | undefined
  /** What the text then looks like. */
  usual: string
  /** The colours of the brand. */
  swatches: Option[]
  /** Those that the work has already. */
  used?: Option[]
  disabled?: boolean
  onChange: (color: string | undefined) => void
  /** Goes on writing. */
  leadBack: () => void
}

/** A colour of the chosen text. The bar below its sign shows it. */
export function ColorButton({ icon: Icon, label, color, usual, swatches, used, disabled, onChange, leadBack }: Props) {
  const { t } = useTranslation('editor')
  const [isOpen, setOpen] = useState(false)
  const shown = (color && readColor(color)) || usual
  return (
    <FieldPopover
      isOpen={isOpen}
      onClose={() => setOpen(false)}
      label={label}
      leadBack={leadBack}
      field={
        <Tooltip text={label}>
          <button
            type="button"
            aria-label={label}
            disabled={disabled}
            aria-haspopup="dialog"
            aria-expanded={isOpen}
            {...keepFocus}
            onClick={() => setOpen(!isOpen)}
            className="flex size-7 flex-col items-center justify-center gap-px rounded-md text-muted-foreground hover:bg-hover hover:text-foreground disabled:opacity-50"
          >
            <Icon size={15} aria-hidden />
            <span className="h-[3px] w-4 rounded-full ring-1 ring-foreground/10" style={{ background: shown }} />
          </button>
        </Tooltip>
      }
    >
      <Suspense fallback={<div className="h-60 w-60 animate-skeleton rounded-md bg-muted" />}>
        <ColorPanel value={readColor(shown) ?? '#000000'} swatches={swatches} used={used} onChange={onChange} />
      </Suspense>
      <div className="mt-2 border-t pt-2">
        <Button
          size="sm"
          variant="ghost"
          {...keepFocus}
          onClick={() => {
            onChange(undefined)
            setOpen(false)
          }}
        >
          {t('ribbon.noColor', 'No color of its own')}
        </Button>
      </div>
    </FieldPopover>
  )
}
