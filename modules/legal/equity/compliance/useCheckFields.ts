import { useTranslation } from '~/packages/core/languages/useTranslation'

/** What the facts of a check are called, where they are typed and where they are read. */
export function useCheckFields() {
  const { t } = useTranslation('equity')
  return {
    name: t('compliance.name', 'Person or year'),
    example: t('compliance.example', 'Elin Berg, 2026'),
    limit: t('compliance.limit', 'Limit'),
    used: t('compliance.used', 'Used'),
    value: t('compliance.value', 'First exercisable this year'),
    start: t('compliance.start', 'Held since'),
    months: t('compliance.months', 'Months to hold'),
  }
}
