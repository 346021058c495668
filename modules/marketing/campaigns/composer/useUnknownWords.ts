import { useTranslation } from '~/packages/core/languages/useTranslation'

/** Says of names in brackets that readers would get them as they stand. */
export function useUnknownWords(): (unknown: string[]) => string {
  const { t, i18n } = useTranslation('marketing')
  return (unknown) =>
    t('fields.unknown', {
      defaultValue_one: '{{names}} isn’t a known field. Readers would see it as it stands.',
      defaultValue_other: '{{names}} aren’t known fields. Readers would see them as they stand.',
      count: unknown.length,
      names: new Intl.ListFormat(i18n.language).format(unknown),
    })
}
