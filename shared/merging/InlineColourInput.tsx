import { type KeyboardEvent, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Input } from '~/shared/ui/Input'
import { Tooltip } from '~/shared/ui/Tooltip'

type Props = {
  value: string
  onChange: (value: string) => void
  onKeyDown?: (event: KeyboardEvent<HTMLInputElement>) => void
  label?: string
}

/** The chooser of the system knows six digits only. */
function sixDigits(color: string): string {
  const digits = color.slice(1)
  return digits.length < 6 ? color.replace(/^#(.)(.)(.).*$/, '#$1$1$2$2$3$3') : color.slice(0, 7)
}

/** A colour as it is typed in a table, or chosen beside it. */
export function InlineColourInput({ value, onChange, onKeyDown, label = '#hex' }: Props) {
  const { t } = useTranslation('common')
  const chooser = useRef<HTMLInputElement>(null)
  const shown = /^#[\da-f]{3,8}$/i.test(value) ? value : '#000000'
  return (
    <div className="flex items-center gap-2">
      <Tooltip text={t('dataMergeInline.pickColour', 'Pick color')}>
        <button
          type="button"
          aria-label={t('dataMergeInline.pickColour', 'Pick color')}
          onClick={() => chooser.current?.click()}
          style={{ background: shown }}
          className="relative size-8 shrink-0 rounded-md border"
        >
          <input
            ref={chooser}
            type="color"
            tabIndex={-1}
            aria-hidden
            value={sixDigits(shown)}
            onClick={(event) => event.stopPropagation()}
            onChange={(event) => onChange(event.target.value)}
            className="pointer-events-none absolute inset-0 size-full opacity-0"
          />
        </button>
      </Tooltip>
      <div className="min-w-0 flex-1 font-mono">
        <Input aria-label={label} placeholder="#hex" value={value} onChange={onChange} onKeyDown={onKeyDown} />
      </div>
    </div>
  )
}
