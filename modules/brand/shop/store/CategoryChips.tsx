import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'

type Props = { names: string[]; value: string | undefined; onChange: (name: string | undefined) => void }

/** Narrows the products to one heading; the same one again shows all. */
export function CategoryChips({ names, value, onChange }: Props) {
  const { t } = useTranslation('storefront')
  if (names.length < 2) return null
  return (
    <fieldset
      aria-label={t('categories', 'Categories')}
      className="-mx-4 flex min-w-0 gap-2 overflow-x-auto px-4 py-1 sm:mx-0 sm:flex-wrap sm:px-0"
    >
      {names.map((name) => (
        <button
          key={name}
          type="button"
          aria-pressed={name === value}
          onClick={() => onChange(name === value ? undefined : name)}
          className={classes(
            'h-8 shrink-0 rounded-full border px-3.5 text-sm font-medium transition-colors duration-fast',
            name === value
              ? 'border-primary bg-primary text-primary-foreground'
              : 'border-input/70 bg-card hover:bg-muted',
          )}
        >
          {name}
        </button>
      ))}
    </fieldset>
  )
}
