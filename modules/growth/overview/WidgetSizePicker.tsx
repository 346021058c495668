import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CardSize } from '~/shared/nav/feature'
import { classes } from '~/shared/ui/classes'
import { columnsOf } from './widgets'

type Props = { value: CardSize; sizes: CardSize[]; onChange: (size: CardSize) => void; disabled?: boolean }

/** How wide a card is, each size with the columns that it takes. */
export function WidgetSizePicker({ value, sizes, onChange, disabled }: Props) {
  const { t } = useTranslation('crm')
  const words: Record<CardSize, [label: string, description: string]> = {
    small: [t('widgets.small', 'Small'), t('widgets.smallText', 'One column')],
    medium: [t('widgets.medium', 'Medium'), t('widgets.mediumText', 'Two columns')],
    large: [t('widgets.large', 'Large'), t('widgets.largeText', 'The whole width')],
  }
  return (
    <fieldset disabled={disabled}>
      <legend className="mb-2 text-xs font-medium text-muted-foreground">{t('labels.size', 'Size')}</legend>
      <div className="grid grid-cols-3 gap-2">
        {sizes.map((size) => (
          <button
            key={size}
            type="button"
            aria-pressed={size === value}
            onClick={() => onChange(size)}
            className={classes(
              'rounded-md border p-2 text-start hover:bg-hover disabled:opacity-50',
              size === value && 'border-primary ring-1 ring-primary',
            )}
          >
            <span aria-hidden className="mb-2 flex gap-0.5">
              {[1, 2, 3].map((column) => (
                <span
                  key={column}
                  className={classes(
                    'h-1.5 flex-1 rounded-full',
                    column <= columnsOf[size] ? 'bg-primary' : 'bg-muted',
                  )}
                />
              ))}
            </span>
            <span className="block text-sm font-medium">{words[size][0]}</span>
            <span className="block text-2xs text-muted-foreground">{words[size][1]}</span>
          </button>
        ))}
      </div>
    </fieldset>
  )
}
