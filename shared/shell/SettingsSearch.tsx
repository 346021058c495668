import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import type { OfferedEntry } from '~/shared/nav/featureContext'
import { useSettingsSearch } from '~/shared/nav/useSettingsSearch'
import { SearchField } from '~/shared/ui/SearchField'
import { PanelEntry } from './PanelEntry'

type Props = { current?: OfferedEntry; query: string; onChange: (query: string) => void }

/** Above the entries of the settings; what it finds stands in their place. */
export function SettingsSearch({ current, query, onChange }: Props) {
  const { t } = useTranslation('nav')
  const navigate = useNavigate()
  const found = useSettingsSearch(query)
  return (
    <>
      <form
        className="pb-2"
        action={() => {
          if (query.trim() && found[0]) void navigate(found[0].href)
        }}
      >
        <SearchField size="sm" label={t('searchSettings', 'Search settings')} value={query} onChange={onChange} />
      </form>
      {query.trim() !== '' && (
        <div aria-live="polite">
          {found.map((entry) => (
            <PanelEntry key={entry.href} entry={entry} isCurrent={entry === current} />
          ))}
          {found.length === 0 && (
            <p className="px-2 py-1.5 text-sm text-muted-foreground">{t('noSettings', 'No settings match')}</p>
          )}
        </div>
      )}
    </>
  )
}
