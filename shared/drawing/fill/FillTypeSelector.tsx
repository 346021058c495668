import { comma } from '~/packages/core/languages/comma'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { FillType, FillValue } from '~/shared/drawing/paint/fillValue'
import { type Text, text } from '~/packages/core/text'
import { classes } from '~/shared/ui/classes'
import { Tooltip } from '~/shared/ui/Tooltip'

const types: { type: FillType; label: Text; look: string }[] = [
  { type: 'solid', label: text('editor:fillTypeSelector.solid', 'Solid'), look: 'currentColor' },
  {
    type: 'linear',
    label: text('editor:fillTypeSelector.linearGradient', 'Linear Gradient'),
    look: 'linear-gradient(currentColor, transparent)',
  },
  {
    type: 'radial',
    label: text('editor:fillTypeSelector.radialGradient', 'Radial Gradient'),
    look: 'radial-gradient(circle, currentColor, transparent 75%)',
  },
  {
    type: 'conic',
    label: text('editor:fillTypeSelector.angularGradient', 'Angular Gradient'),
    look: 'conic-gradient(currentColor, transparent)',
  },
  {
    type: 'diamond',
    label: text('editor:fillTypeSelector.diamondGradient', 'Diamond Gradient'),
    look: ['100% 100%', '0 100%', '100% 0', '0 0']
      .map((place, at) => {
        const corner = ['bottom right', 'bottom left', 'top right', 'top left'][at]
        return `linear-gradient(to ${corner}, currentColor, transparent 55%) ${place} / 50% 50% no-repeat`
      })
      .join(comma()),
  },
]

type Props = {
  value: FillValue['type'] | undefined
  onChange: (type: FillType) => void
  disableGradient?: boolean
  disabled?: boolean
}

/** How something is filled: plainly, or with one of the gradients. */
export function FillTypeSelector({ value, onChange, disableGradient, disabled }: Props) {
  const { t } = useTranslation('editor')
  return (
    <fieldset aria-label={t('fill.kind', 'Kind of fill')} className="flex min-w-0 gap-0.5">
      {types
        .filter(({ type }) => type === 'solid' || !disableGradient)
        .map(({ type, label, look }) => {
          const name = t(label.key, label.english)
          return (
            <Tooltip key={type} text={name} side="bottom">
              <button
                type="button"
                aria-label={name}
                aria-pressed={value === type}
                disabled={disabled}
                onClick={() => onChange(type)}
                className={classes(
                  'touch-target relative flex size-7 items-center justify-center rounded-md disabled:opacity-50',
                  value === type ? 'bg-primary-soft text-primary-text' : 'text-muted-foreground hover:bg-hover',
                )}
              >
                <span className="size-4 rounded-xs ring-1 ring-current" style={{ background: look }} />
              </button>
            </Tooltip>
          )
        })}
    </fieldset>
  )
}
