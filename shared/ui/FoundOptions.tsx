import { useTranslation } from '~/packages/core/languages/useTranslation'
import { OptionList } from './OptionList'
import type { Option } from './options'
import type { useOptionSearch } from './useOptionSearch'

type Props = {
  label: string
  search: ReturnType<typeof useOptionSearch>
  isSearching?: boolean
  hasFailed?: boolean
  isChosen: (option: Option) => boolean
  isMultiple?: boolean
}

/** The list below a searched field, or a word about why there is none. */
export function FoundOptions({ label, search, isSearching, hasFailed, isChosen, isMultiple }: Props) {
  const { t } = useTranslation('common')
  if (search.rows.length > 0) {
    return (
      <OptionList
        id={search.listId}
        label={label}
        options={search.rows}
        active={search.active}
        onActive={search.setActive}
        isChosen={isChosen}
        // While it fades the list holds all options again: the second click of two would take another one.
        onChoose={(option) => search.isOpen && search.choose(option)}
        isMultiple={isMultiple}
      />
    )
  }
  if (isSearching) {
    return (
      <div role="status" aria-label={t('searching', 'Searching')} className="animate-skeleton">
        {['w-3/5', 'w-2/5', 'w-1/2'].map((width) => (
          <div key={width} className="flex h-8 items-center px-2">
            <span className={`h-2.5 rounded-full bg-muted ${width}`} />
          </div>
        ))}
      </div>
    )
  }
  return (
    <p role="status" className="px-2 py-1.5 text-subtle-foreground">
      {hasFailed ? t('searchFailed', 'The search failed. Type to try again.') : t('nothingMatches', 'Nothing matches')}
    </p>
  )
}
