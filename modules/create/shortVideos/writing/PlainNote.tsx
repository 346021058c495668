import { useTranslation } from '~/packages/core/languages/useTranslation'

/** Said of all that was written without AI. */
export function PlainNote() {
  const { t } = useTranslation('glinto')
  return (
    <p className="rounded-md bg-muted px-3 py-2 text-sm text-muted-foreground">
      {t('plain', 'A draft from a built-in pattern, made without AI. Put it into your own words.')}
    </p>
  )
}
