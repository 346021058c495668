import { Check } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import type { DiagramColorScheme } from './colorSchemes'

type Props = { schemes: DiagramColorScheme[]; value: string; onChange: (id: string) => void }

export function DiagramColorSchemePicker({ schemes, value, onChange }: Props) {
  const { t } = useTranslation('editor')
  return (
    <fieldset aria-label={t('diagram.colors', 'Colors')} className="flex flex-wrap gap-1.5">
      {schemes.map(({ id, name, preview }) => {
        const isChosen = id === value
        const words = t(name.key, name.english)
        return (
          <button
            key={id}
            type="button"
            title={words}
            aria-label={words}
            aria-pressed={isChosen}
            onClick={() => onChange(id)}
            className={classes(
              'touch-target relative flex h-7 items-center gap-1 rounded-md border px-1.5',
              isChosen ? 'border-primary bg-primary-soft' : 'hover:bg-hover',
            )}
          >
            {preview.map((color) => (
              <span key={color} style={{ background: color }} className="size-3.5 rounded-full ring-1 ring-border" />
            ))}
            {isChosen && <Check size={12} aria-hidden className="text-primary-text" />}
          </button>
        )
      })}
    </fieldset>
  )
}
