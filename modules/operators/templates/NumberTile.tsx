import { useTranslation } from '~/packages/core/languages/useTranslation'

type Props = {
  label: string
  value: number
  /** The one that matters. */
  accent?: boolean
}

/** One number with its name. */
export function NumberTile({ label, value, accent }: Props) {
  const { i18n } = useTranslation('common')
  return (
    <div className="rounded-lg border bg-card px-3 py-2.5 text-center">
      <p className={`tnum text-xl font-semibold ${accent ? 'text-primary-text' : ''}`}>
        {value.toLocaleString(i18n.language)}
      </p>
      <p className="text-2xs tracking-wide text-muted-foreground uppercase">{label}</p>
    </div>
  )
}
