import { ArrowDownWideNarrow } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { dealSorts, type DealSort } from './dealSorts'

type Props = { value: DealSort; onChange: (sort: DealSort) => void }

export function DealsSortMenu({ value, onChange }: Props) {
  const { t } = useTranslation('common')
  const title = t('home.overview.dealsSort.title', 'Sort deals')
  return (
    <DropdownMenu
      trigger={
        <IconButton
          icon={ArrowDownWideNarrow}
          size="sm"
          label={title}
          aria-label={t('home.overview.dealsSort.aria', 'Choose how deals are sorted')}
        />
      }
      entries={[
        { heading: title },
        ...dealSorts.map(({ sort, label }) => ({
          label: t(label.key, label.english),
          checked: sort === value,
          onSelect: () => onChange(sort),
        })),
      ]}
    />
  )
}
