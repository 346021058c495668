import { useTranslation } from '~/packages/core/languages/useTranslation'

/** Says that a long period shows only its end. */
export function NewestOnly({ count }: { count: number }) {
  const { t } = useTranslation('shop')
  if (count < 200) return null
  return (
    <p className="shrink-0 border-t px-4 py-3 text-xs text-muted-foreground md:px-6">
      {t(
        'reports.newest',
        'These are the newest 200. Choose a shorter period to see the others. The export has all of them',
      )}
    </p>
  )
}
