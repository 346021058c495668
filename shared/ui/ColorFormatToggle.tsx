import { colon } from '~/packages/core/languages/colon'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type ColorFormat, colorFormats } from './colors'
import { Tooltip } from './Tooltip'

type Props = { format: ColorFormat; onCycle: (next: ColorFormat) => void }

/** In which form a colour is written; a click goes on to the next one. */
export function ColorFormatToggle({ format, onCycle }: Props) {
  const { t } = useTranslation('common')
  const next = colorFormats[(colorFormats.indexOf(format) + 1) % colorFormats.length] ?? 'hex'
  const words = t('colorPicker.writeAs', 'Write as {{format}}', { format: next.toUpperCase() })
  return (
    <Tooltip text={words}>
      <button
        type="button"
        aria-label={`${format.toUpperCase()}${colon()}${words}`}
        onClick={() => onCycle(next)}
        className="h-7 w-9 shrink-0 rounded-md text-2xs font-medium text-muted-foreground hover:bg-hover hover:text-foreground"
      >
        {format.toUpperCase()}
      </button>
    </Tooltip>
  )
}
