import { holdsWords } from '~/shared/ui/optionSearch'
import { KeyRound, SearchX } from 'lucide-react'
import { useMemo, useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { SearchField } from '~/shared/ui/SearchField'
import { ItemsTable, type ShownItem } from '~/modules/legal/vault/items/ItemsTable'
import type { HealthReport } from '~/modules/legal/vault/tools/vaultHealthReport'

/** Names and what stands in them, but no passwords: those are not for reading along while somebody types. */
const wordsOf = ({ row, payload }: ShownItem) =>
  [row.name, payload?.url, payload?.username, payload?.notes].join('\n').toLowerCase()

type Props = {
  items: ShownItem[]
  report: HealthReport
  unreadable: number
  openId: string | undefined
  onOpen: (id: string) => void
  /** For a collection in which nothing lies yet. */
  actions: ReactNode
}

/** The items of a collection, and the search among them, which never leaves the page. */
export function CollectionItems({ items, report, unreadable, openId, onOpen, actions }: Props) {
  const { t } = useTranslation('passwords')
  const [search, setSearch] = useState('')
  const words = useMemo(() => items.map((item) => ({ item, text: wordsOf(item) })), [items])
  const wanted = search.trim()
  const found = useMemo(
    () => (wanted ? words.filter(({ text }) => holdsWords(text, wanted)).map(({ item }) => item) : items),
    [words, items, wanted],
  )
  if (items.length === 0 && unreadable === 0) {
    return (
      <EmptyState
        icon={KeyRound}
        title={t('empty.title', 'No logins yet')}
        text={t('empty.text', 'Only the people of this collection can read what you add here.')}
        actions={actions}
      />
    )
  }
  return (
    <>
      <div className="w-full max-w-64 px-4 py-2 md:px-6">
        <SearchField size="sm" label={t('search', 'Search logins')} value={search} onChange={setSearch} />
      </div>
      {found.length === 0 && wanted ? (
        <EmptyState
          icon={SearchX}
          title={t('noMatch', 'No logins match')}
          actions={<Button onClick={() => setSearch('')}>{t('common:clearSearch', 'Clear search')}</Button>}
        />
      ) : (
        <ItemsTable
          items={found}
          report={report}
          unreadable={wanted ? 0 : unreadable}
          openId={openId}
          onOpen={onOpen}
        />
      )}
    </>
  )
}
