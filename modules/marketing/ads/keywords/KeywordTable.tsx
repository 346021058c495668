/*
 * Lists the keywords of one campaign with search, selection and bulk actions, and opens the
 * dialogs that add or change them. KeywordTable holds the search text and the one open dialog,
 * while Rows holds the selection. The rows come from keywordsQuery, pass through the search filter
 * and are drawn by DataTable. Row menus and the selection bar share one list of actions, so one
 * keyword and several take the same path. Status changes and removals go through mutations that
 * read the list anew, and the selection is cleared only once they succeed.
 */
import { useQuery } from '@tanstack/react-query'
import { CirclePause, Coins, KeyRound, Lightbulb, Play, Plus, Trash2 } from 'lucide-react'
import { useMemo, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { DataTable, type TableColumn } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { RowButton } from '~/shared/ui/RowButton'
import { SearchField } from '~/shared/ui/SearchField'
import { SelectionBar } from '~/shared/ui/SelectionBar'
import { formatAdMoney } from '~/modules/marketing/ads/ads'
import type { AdCampaign } from '~/modules/marketing/ads/adsData'
import { useAdPermissions } from '~/modules/marketing/ads/useAdPermissions'
import { AddWordsDialog } from './AddWordsDialog'
import { GoogleAnswer } from './GoogleAnswer'
import { KeywordStatusBadge } from './KeywordBadges'
import { KeywordDialog } from './KeywordDialog'
import { KeywordIdeasDialog } from './KeywordIdeasDialog'
import type { AdKeyword } from './keywords'
import { adGroupsQuery, keywordsQuery } from './keywordsData'
import { TableRoom } from './TableRoom'
import { useRemoveKeywords, useUpdateKeywordStatus } from './useKeywordChanges'
import { useMatchTypes } from './useMatchTypes'

/**
 * At most one dialog is open at a time, and this says which. The typed text carries chosen ideas
 * into the dialog for new keywords, joined one to a line, the form readKeywords splits. The rows
 * are those handed over on opening, so a later reload of the list does not replace them.
 */
type Opened = { is: 'new'; typed?: string } | { is: 'ideas' } | { is: 'keywords'; rows: AdKeyword[] }

/** The keywords of a search campaign, as Google has them now. */
export function KeywordTable({ campaign }: { campaign: AdCampaign }) {
  const { t } = useTranslation('ads')
  const { isAdEditor } = useAdPermissions()
  // A removed campaign can still be looked at, but even an editor gets no buttons, checkboxes or
  // row menus for it.
  const canChange = isAdEditor && campaign.status !== 'removed'
  const query = useQuery(keywordsQuery(campaign))
  // Until the groups have arrived, the dialog for new keywords gets an empty list.
  const { data: groups = [] } = useQuery(adGroupsQuery(campaign))
  const [opened, setOpened] = useState<Opened>()
  const [search, setSearch] = useState('')
  const close = () => setOpened(undefined)
  // Absent until the list has loaded. An empty array is truthy, so a campaign without keywords
  // still gets these buttons, inside its empty state.
  const buttons = canChange && query.data && (
    <>
      <Button icon={Lightbulb} onClick={() => setOpened({ is: 'ideas' })}>
        {t('ideas.open', 'Ideas')}
      </Button>
      <Button icon={Plus} onClick={() => setOpened({ is: 'new' })}>
        {t('keywords.add', 'Add keywords')}
      </Button>
    </>
  )
  return (
    <>
      <GoogleAnswer
        query={query}
        errorTitle={t('keywords.failed', 'The keywords could not be loaded')}
        empty={<EmptyState icon={KeyRound} title={t('keywords.none', 'No keywords yet')} actions={buttons} />}
      >
        {(rows) => (
          <>
            <div className="mb-3 flex flex-wrap items-center gap-2">
              <div className="min-w-40 flex-1">
                <SearchField
                  label={t('keywords.search', 'Search {{count}} keywords', { count: rows.length })}
                  value={search}
                  onChange={setSearch}
                />
              </div>
              {buttons}
            </div>
            <Rows
              campaign={campaign}
              rows={rows}
              search={search}
              canChange={canChange}
              onOpen={(chosen) => setOpened({ is: 'keywords', rows: chosen })}
            />
          </>
        )}
      </GoogleAnswer>
      {opened?.is === 'new' && (
        <AddWordsDialog campaign={campaign} groups={groups} typed={opened.typed} onClose={close} />
      )}
      {opened?.is === 'ideas' && (
        <KeywordIdeasDialog
          campaign={campaign}
          onChoose={(words) => setOpened({ is: 'new', typed: words.join('\n') })}
          onClose={close}
        />
      )}
      {opened?.is === 'keywords' && <KeywordDialog campaign={campaign} keywords={opened.rows} onClose={close} />}
    </>
  )
}

/** What can be done with one keyword, or with several. */
function useKeywordActs(campaign: AdCampaign, onBids: (rows: AdKeyword[]) => void) {
  const { t } = useTranslation('ads')
  // Both mutations live here once for the whole table, not once per row.
  const status = useUpdateKeywordStatus(campaign)
  const remove = useRemoveKeywords(campaign)
  // Sends all the given rows in one request, also those that already have the wanted status. The
  // callback runs on success alone, so after a failure the selection stands and the action can be
  // tried again.
  const change = (rows: AdKeyword[], to: 'enabled' | 'paused', done?: () => void) =>
    status.mutate(
      rows.map(({ id }) => ({ id, status: to })),
      { onSuccess: done },
    )
  // Removal waits for the answer to the question. On a refusal nothing is sent and done is not
  // called, which leaves the selection as it was.
  const ask = async (rows: AdKeyword[], done?: () => void) => {
    const isSure = await askToConfirm({
      title: t('keywords.removeTitle', {
        defaultValue_one: 'Remove this keyword?',
        defaultValue_other: 'Remove {{count}} keywords?',
        count: rows.length,
      }),
      text: t('keywords.removeText', 'Google forgets what it has learned about them. To stop for a while, pause them.'),
      action: t('remove', 'Remove'),
    })
    const ids = rows.map(({ id }) => id)
    if (isSure) remove.mutate(ids, { onSuccess: done })
  }
  // Builds the entries for the rows at hand. Pause appears if at least one row is enabled, Enable
  // if at least one is paused: one of each gives four entries, two enabled rows give three.
  // Changing a bid only opens a dialog, so it does not take the done callback and the selection
  // stays.
  return (rows: AdKeyword[], done?: () => void) => [
    { label: t('keywords.changeBid', 'Change bid'), icon: Coins, onSelect: () => onBids(rows) },
    ...(rows.some((row) => row.status === 'enabled')
      ? [{ label: t('pause', 'Pause'), icon: CirclePause, onSelect: () => change(rows, 'paused', done) }]
      : []),
    ...(rows.some((row) => row.status === 'paused')
      ? [{ label: t('keywords.enable', 'Enable'), icon: Play, onSelect: () => change(rows, 'enabled', done) }]
      : []),
    { label: t('remove', 'Remove'), icon: Trash2, danger: true, onSelect: () => void ask(rows, done) },
  ]
}

type RowsProps = {
  campaign: AdCampaign
  rows: AdKeyword[]
  search: string
  canChange: boolean
  onOpen: (rows: AdKeyword[]) => void
}

function Rows({ campaign, rows, search, canChange, onOpen }: RowsProps) {
  const { t } = useTranslation('ads')
  // Ids are kept instead of rows, so the selection survives a reload that brings new row objects.
  const [chosen, setChosen] = useState<ReadonlySet<string>>(new Set())
  const acts = useKeywordActs(campaign, onOpen)
  const { columns, matchOf, bidOf } = useKeywordColumns(campaign.currency, onOpen)
  // Case and outer spaces do not count: " Shoe " finds "running shoes". A search of spaces alone
  // gives back all rows.
  const shown = useMemo(() => {
    const wanted = search.trim().toLowerCase()
    return wanted ? rows.filter(({ text }) => text.toLowerCase().includes(wanted)) : rows
  }, [rows, search])
  // Taken from all rows, not from those shown: a chosen keyword that the search hides still counts
  // and is still acted on. Ids that are no longer in the list drop out here.
  const selected = chosen.size > 0 ? rows.filter(({ id }) => chosen.has(id)) : []
  const clear = () => setChosen(new Set())
  // This return has to stay below the hooks, which React needs in the same order on each render.
  // The selection is kept while nothing matches.
  if (shown.length === 0) return <EmptyState title={t('keywords.noMatch', 'No keywords match')} size="panel" />
  return (
    <TableRoom>
      <DataTable
        label={t('keywords.title', 'Keywords')}
        rows={shown}
        columns={columns}
        nameOf={({ text }) => text}
        selection={canChange ? { ids: chosen, onChange: setChosen } : undefined}
        menuOf={canChange ? (row): MenuEntry[] => acts([row]) : undefined}
        listRow={(row) => ({
          title: row.text,
          end: bidOf(row),
          detail: matchOf(row),
          badge: <KeywordStatusBadge status={row.status} />,
          onOpen: () => onOpen([row]),
        })}
      />
      {selected.length > 0 && (
        <SelectionBar isNarrow count={selected.length} actions={acts(selected, clear)} onClear={clear} />
      )}
    </TableRoom>
  )
}

/**
 * Gives the columns together with the two writers for match and bid, so that the table and its
 * list form show the same text.
 */
function useKeywordColumns(currency: string, onOpen: (rows: AdKeyword[]) => void) {
  const { t } = useTranslation('ads')
  const types = useMatchTypes()
  // Undefined if the match type is not among those of useMatchTypes, which leaves the cell without
  // text.
  const matchOf = ({ match_type }: AdKeyword) => types.find(({ value }) => value === match_type)?.label
  // A bid of 0 is written as a dash, not as an amount of money.
  const bidOf = ({ bid }: AdKeyword) => (bid > 0 ? formatAdMoney(bid, { currency }) : '—')
  const columns: TableColumn<AdKeyword>[] = [
    {
      id: 'text',
      label: t('keywords.one', 'Keyword'),
      width: 170,
      grow: 2,
      cell: (row) => <RowButton onClick={() => onOpen([row])}>{row.text}</RowButton>,
      sortBy: ({ text }) => text,
    },
    {
      id: 'status',
      label: t('labels.status', 'Status'),
      width: 112,
      grow: 0,
      stays: true,
      cell: ({ status }) => <KeywordStatusBadge status={status} />,
      // Sorts by the raw status, not by the text of the badge, so the order is the same in each
      // language.
      sortBy: ({ status }) => status,
    },
    {
      id: 'quality',
      label: t('quality.title', 'Quality'),
      width: 92,
      grow: 0,
      stays: true,
      isEnd: true,
      // A missing score is null and becomes a dash; a score of 7 becomes "7/10".
      cell: ({ quality: { score } }) => (score === null ? '—' : `${score}/10`),
      sortBy: ({ quality }) => quality.score,
    },
    {
      id: 'bid',
      label: t('keywords.bid', 'Bid'),
      width: 80,
      grow: 0,
      stays: true,
      isEnd: true,
      cell: bidOf,
      // Sorts by the number itself, since written amounts would sort as text and put 10 before 9.
      sortBy: ({ bid }) => bid,
    },
    { id: 'match', label: t('match.label', 'Match'), width: 104, cell: matchOf, sortBy: matchOf },
    {
      id: 'group',
      label: t('keywords.group', 'Ad group'),
      width: 110,
      cell: (row) => row.group,
      sortBy: (row) => row.group,
    },
  ]
  return { columns, matchOf, bidOf }
}
