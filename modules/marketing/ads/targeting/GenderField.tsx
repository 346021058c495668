/*
 * Offers a single choice of gender while the stored value is a list: the first entry is shown, or
 * `all` where the list is empty, and a pick replaces the whole list with that one entry.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Select } from '~/shared/ui/Select'

/** The words for whom ads are, by what is stored. */
export function useGenders(): Record<string, string> {
  const { t } = useTranslation('ads')
  return { all: t('genders.all', 'Everybody'), female: t('genders.female', 'Women'), male: t('genders.male', 'Men') }
}

export function GenderField({ value, onChange }: { value: string[]; onChange: (genders: string[]) => void }) {
  const { t } = useTranslation('ads')
  return (
    <Select
      label={t('gender', 'Gender')}
      value={value[0] ?? 'all'}
      onChange={(gender) => onChange([gender])}
      options={Object.entries(useGenders()).map(([gender, label]) => ({ value: gender, label }))}
    />
  )
}
