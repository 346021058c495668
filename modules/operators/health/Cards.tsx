/*
 * Shows platform-wide totals for digital cards above a switch between two tables: the cards
 * themselves and the log of wallet passes. The totals, the card list and the log are three
 * separate queries, so the strip doesn't wait for a table. Cards holds the switch and the search
 * text, and gives CardTable a trimmed, deferred copy of that text. Only the chosen table is
 * mounted. Both tables also give DataTable a listRow, which reuses the helpers of their columns.
 */
import { useQuery } from '@tanstack/react-query'
import { ContactRound } from 'lucide-react'
import { useDeferredValue, useState } from 'react'
import { WorkspaceName } from '~/modules/operators/services/WorkspaceName'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DataTable, type TableColumn } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { FilterBar } from '~/shared/ui/FilterBar'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import type { Tone } from '~/shared/ui/tones'
import { cardListQuery, cardTotalsQuery, walletPassesQuery } from './healthData'

/** The digital cards of everybody: how often they were looked at, and saved. */
export function Cards() {
  const { t, i18n } = useTranslation('admin')
  const [shown, setShown] = useState<'cards' | 'passes'>('cards')
  // Kept here and not in CardTable, which unmounts when the wallet log is chosen. The text is
  // therefore still there when the operator switches back.
  const [search, setSearch] = useState('')
  // The field keeps the raw text while the query gets the trimmed one: ' anna ' searches for
  // 'anna'. Deferring lets React draw the typed letter first and render the table with the new
  // search afterwards. It is no fixed delay, so a pause in typing is not what starts a search.
  const wanted = useDeferredValue(search.trim())
  const { data } = useQuery(cardTotalsQuery)
  // The totals come as a list of which only the first row is used. It is undefined while loading,
  // after a failed first load and for an empty list, so everything below must cope with that.
  const totals = data?.[0]
  // Passes undefined through instead of writing a zero, so a total that isn't known yet can't be
  // mistaken for a real 0.
  const write = (number: number | undefined) => number?.toLocaleString(i18n.language)
  return (
    <>
      <div className="pt-4">
        <FigureStrip
          figures={[
            {
              label: t('cards.title', 'Digital cards'),
              value: write(totals?.total_cards),
              note:
                totals &&
                t('cards.activeIn', '{{count}} active, in {{workspaces}} workspaces', {
                  count: totals.active_cards,
                  workspaces: write(totals.total_workspaces),
                }),
            },
            { label: t('cards.views', 'Views'), value: write(totals?.total_views) },
            { label: t('cards.contacts', 'Saved as contact'), value: write(totals?.total_contact_saves) },
            {
              label: t('cards.wallets', 'Saved to a wallet'),
              value: write(totals?.total_wallet_saves),
              note:
                totals &&
                t('cards.passes', 'Apple {{apple}}, Google {{google}}', {
                  apple: totals.apple_passes,
                  google: totals.google_passes,
                }),
            },
          ]}
        />
      </div>
      <FilterBar
        end={
          <SegmentedRadioGroup
            hideLabel
            size="sm"
            label={t('cards.show', 'Show')}
            options={[
              { value: 'cards', label: t('health.cards', 'Cards') },
              { value: 'passes', label: t('cards.log', 'Wallet log') },
            ]}
            value={shown}
            onChange={setShown}
          />
        }
      >
        {shown === 'cards' && (
          <SearchField size="sm" label={t('cards.search', 'Search cards')} value={search} onChange={setSearch} />
        )}
      </FilterBar>
      {shown === 'cards' ? <CardTable search={wanted} /> : <WalletLog />}
    </>
  )
}

/**
 * What CardTable expects of a row. The counters may not be null: the number columns call
 * toLocaleString on them without a check.
 */
type Card = {
  id: string
  /**
   * May be null or empty. nameOf then shows the slug, which is why the slug has to be there.
   */
  display_name: string | null
  slug: string
  company: string | null
  /**
   * An inactive card stays in the list and the counts; only its name is drawn muted.
   */
  is_active: boolean
  workspace_id: string
  workspace_name: string
  total_views: number
  unique_visitors: number
  mobile_views: number
  tablet_views: number
  desktop_views: number
  contact_saves: number
  wallet_saves: number
}

/**
 * Expects the search already trimmed. A search of blanks alone would count as a search here and
 * turn the empty text from 'Nobody has a digital card yet' into 'No cards match'.
 */
function CardTable({ search }: { search: string }) {
  const { t, i18n } = useTranslation('admin')
  // Uses || and not ??, so an empty display name falls back to the slug as well as null does.
  const nameOf = ({ display_name, slug }: Card) => display_name || slug
  // Builds one right-hand column for a counter. The id doubles as the field to read, and its union
  // type admits only numeric fields of Card, so a text field can't slip in.
  const number = (
    id: 'total_views' | 'unique_visitors' | 'contact_saves' | 'wallet_saves',
    label: string,
  ): TableColumn<Card> => ({
    id,
    label,
    width: 100,
    isEnd: true,
    // Sorts the raw number and formats only in the cell. As text, '1,200' would come before '900'.
    sortBy: (card) => card[id],
    cell: (card) => card[id].toLocaleString(i18n.language),
  })
  // Names only the devices that were used: 12 phone, 0 tablet and 3 computer views give 'Phone 12,
  // Computer 3'. With no views at all the result is an empty string, and the list row then shows
  // the workspace name instead.
  const devicesOf = ({ mobile_views, tablet_views, desktop_views }: Card) =>
    [
      mobile_views > 0 && t('cards.mobile', 'Phone {{count}}', { count: mobile_views }),
      tablet_views > 0 && t('cards.tablet', 'Tablet {{count}}', { count: tablet_views }),
      desktop_views > 0 && t('cards.desktop', 'Computer {{count}}', { count: desktop_views }),
    ]
      .filter(Boolean)
      .join(', ')
  return (
    <QueryView
      query={useQuery(cardListQuery(search))}
      errorTitle={t('cards.notLoaded', 'The cards could not be loaded')}
      empty={
        <EmptyState
          icon={ContactRound}
          title={search ? t('cards.noMatch', 'No cards match') : t('cards.none', 'Nobody has a digital card yet')}
        />
      }
    >
      {(cards: Card[]) => (
        <DataTable
          label={t('cards.title', 'Digital cards')}
          rows={cards}
          nameOf={nameOf}
          columns={[
            {
              id: 'name',
              label: t('workspaces.name', 'Name'),
              width: 170,
              grow: 2,
              sortBy: nameOf,
              cell: (card) => (
                <span className={card.is_active ? 'font-medium' : 'text-muted-foreground'}>{nameOf(card)}</span>
              ),
            },
            {
              id: 'workspace',
              label: t('domains.workspace', 'Workspace'),
              width: 150,
              sortBy: ({ workspace_name }) => workspace_name,
              cell: (card) => <WorkspaceName id={card.workspace_id} name={card.workspace_name} />,
            },
            number('total_views', t('cards.views', 'Views')),
            number('unique_visitors', t('cards.visitors', 'Visitors')),
            { id: 'devices', label: t('cards.devices', 'Devices'), width: 200, cell: devicesOf },
            number('contact_saves', t('cards.asContact', 'As contact')),
            number('wallet_saves', t('cards.inWallet', 'In wallet')),
          ]}
          listRow={(card) => ({
            title: nameOf(card),
            end: t('cards.viewsOf', '{{count}} views', { count: card.total_views, defaultValue_one: '{{count}} view' }),
            detail: devicesOf(card) || card.workspace_name,
          })}
        />
      )}
    </QueryView>
  )
}

/**
 * Lists the attempts to save a card to a wallet, with the outcome and the error message of each. A
 * row may lack a card name: nameOf then uses the id, while the list title stays empty.
 */
function WalletLog() {
  const { t } = useTranslation('admin')
  // Built inside the component because the labels need t. The undefined in the type makes every
  // lookup allow for a status that isn't listed.
  const looks: Record<string, { label: string; tone: Tone } | undefined> = {
    success: { label: t('cards.success', 'Success'), tone: 'green' },
    failed: { label: t('cards.failed', 'Failed'), tone: 'red' },
    fallback: { label: t('cards.fallback', 'Fallback'), tone: 'amber' },
  }
  // A status without an entry is shown as its raw word in neutral. Taking any object with a status
  // lets the same function serve as the cell and for the list row.
  const badge = ({ status }: { status: string }) => (
    <StatusBadge status={status} label={looks[status]?.label ?? status} variant={looks[status]?.tone ?? 'neutral'} />
  )
  // A pass_type other than these two gives undefined, which React renders as nothing.
  const wallets: Record<string, string | undefined> = { apple: 'Apple Wallet', google: 'Google Wallet' }
  return (
    <QueryView
      query={useQuery(walletPassesQuery)}
      errorTitle={t('cards.logNotLoaded', 'The log could not be loaded')}
      empty={<EmptyState icon={ContactRound} title={t('cards.noPasses', 'No card was saved to a wallet yet')} />}
    >
      {(passes) => (
        <DataTable
          label={t('cards.log', 'Wallet log')}
          rows={passes}
          nameOf={({ card_name, id }) => card_name ?? id}
          columns={[
            {
              id: 'name',
              label: t('cards.card', 'Card'),
              width: 180,
              grow: 2,
              sortBy: ({ card_name }) => card_name,
              cell: ({ card_name }) => card_name,
            },
            { id: 'type', label: t('cards.wallet', 'Wallet'), width: 130, cell: ({ pass_type }) => wallets[pass_type] },
            {
              id: 'status',
              label: t('common:statusLabel', 'Status'),
              width: 110,
              stays: true,
              sortBy: ({ status }) => status,
              cell: badge,
            },
            {
              id: 'why',
              label: t('mailQueue.why', 'Why it failed'),
              width: 220,
              // On a list row this message takes the place of the wallet's name, which appears
              // only when the message is null or undefined.
              cell: ({ error_message }) => error_message,
            },
            {
              id: 'at',
              label: t('mailQueue.at', 'When'),
              width: 110,
              // Orders by the stored time, not by what Moment makes of it.
              sortBy: ({ generated_at }) => generated_at,
              cell: ({ generated_at }) => <Moment value={generated_at} />,
            },
          ]}
          listRow={(pass) => ({
            title: pass.card_name ?? '',
            end: <Moment value={pass.generated_at} />,
            detail: pass.error_message ?? wallets[pass.pass_type],
            badge: badge(pass),
          })}
        />
      )}
    </QueryView>
  )
}
