/*
 * Lists the accounts under a strip of figures and opens one of them in a sheet beside the list.
 * Which one is open stands in the URL parameter `account`; the account itself is taken from the
 * loaded page or, failing that, asked for on its own. The names of workspaces come from a second
 * query that waits for the page, and they feed the origin tags. Deleting from the selection or
 * from the sheet only fills `deleted`, and the dialog which that brings up does the work.
 */
import { useQuery } from '@tanstack/react-query'
import { Trash2, Users } from 'lucide-react'
import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable, type RecordColumn } from '~/shared/records/RecordTable'
import type { ListControl } from '~/shared/records/useRecordList'
import { Avatar } from '~/shared/ui/Avatar'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { Moment } from '~/shared/ui/Moment'
import { RowButton } from '~/shared/ui/RowButton'
import { Tag } from '~/shared/ui/Tag'
import { userOriginOf } from './accounts'
import { AccountSheet } from './AccountSheet'
import { accountFiguresQuery, accountQuery, accountsPageQuery, type Account } from './accountsData'
import { DeleteAccountsDialog } from './DeleteAccountsDialog'
import { workspaceNamesQuery } from '~/modules/operators/services/findWorkspaces'
import { useMayDeleteAccounts } from './useAccountActions'

/**
 * `||` lets an empty display name fall through to the address, which `??` would not do. An account
 * with neither gives an empty string.
 */
const nameOf = ({ display_name, email }: Account) => display_name || email || ''

/**
 * Gives undefined while the names are still loading and for somebody who is in no workspace.
 */
type NameOfPlace = (account: Account) => string | undefined

function Origin({ email, place }: { email: string | null; place: string | undefined }) {
  const { label, color } = userOriginOf(email, place)
  return <Tag color={color}>{label}</Tag>
}

/**
 * Built anew on each render, because the cells close over `open` and `placeOf`. Origin and the
 * number of workspaces have no `sort`: both are worked out here from the row and are no columns
 * that the query selects.
 */
const columnsFor = (open: (id: string) => void, placeOf: NameOfPlace): RecordColumn<Account>[] => [
  {
    id: 'name',
    label: text('admin:userManagement.name', 'Name'),
    sort: 'display_name',
    width: 200,
    grow: 2,
    cell: (account) => (
      <span className="flex min-w-0 items-center gap-2.5">
        <Avatar name={nameOf(account)} url={account.avatar_url} size={20} />
        <RowButton onClick={() => open(account.id)}>{nameOf(account)}</RowButton>
      </span>
    ),
  },
  {
    id: 'email',
    label: text('admin:userManagement.address', 'Address'),
    sort: 'email',
    width: 220,
    grow: 2,
    cell: ({ email }) => <bdi>{email}</bdi>,
  },
  {
    id: 'origin',
    label: text('admin:workspaces.origin', 'Origin'),
    width: 130,
    cell: (account) => <Origin email={account.email} place={placeOf(account)} />,
  },
  {
    id: 'workspaces',
    label: text('admin:workspaces.title', 'Workspaces'),
    width: 110,
    isEnd: true,
    // The query leaves out memberships with a `left_at`, so only current ones count. That filter
    // thins out the memberships and not the accounts: somebody who has left everywhere stays in
    // the list with 0.
    cell: ({ memberships }) => memberships.length,
  },
  {
    id: 'seen',
    label: text('admin:userManagement.lastSeen', 'Last seen'),
    sort: 'last_seen_at',
    width: 110,
    cell: ({ last_seen_at }) => last_seen_at && <Moment value={last_seen_at} />,
  },
  {
    id: 'created_at',
    label: text('admin:workspaces.created', 'Created'),
    sort: 'created_at',
    width: 110,
    cell: ({ created_at }) => <Moment value={created_at} />,
  },
]

function Figures() {
  const { t, i18n } = useTranslation('admin')
  const { data } = useQuery(accountFiguresQuery)
  // Stays undefined until the figures are there, while a real 0 is written as a figure.
  const write = (number: number | undefined) => number?.toLocaleString(i18n.language)
  return (
    <div className="pt-4">
      <FigureStrip
        figures={[
          { label: t('userManagement.accounts', 'Accounts'), value: write(data?.all) },
          { label: t('userManagement.new', 'New in 30 days'), value: write(data?.new) },
          { label: t('userManagement.active', 'Signed in within 30 days'), value: write(data?.active) },
          { label: t('userManagement.never', 'Never signed in'), value: write(data?.never) },
        ]}
      />
    </div>
  )
}

/** Everybody who has an account. One opens beside the list. */
export function AccountsTab({ control }: { control: ListControl }) {
  const { t } = useTranslation('admin')
  const [params, setParams] = useSearchParams()
  const query = useQuery(accountsPageQuery(control.state))
  // The same query as in `Figures`, so both read one cache entry. Here it only gives the total,
  // and only without a search, since it counts all accounts and not the matches.
  const { data: figures } = useQuery(accountFiguresQuery)
  // Holds the accounts themselves and not their ids, so the dialog keeps its list when the page
  // behind it is loaded again. Undefined means that no dialog is open.
  const [deleted, setDeleted] = useState<Account[]>()
  const mayDelete = useMayDeleteAccounts()
  const openId = params.get('account')
  const onPage = query.data?.data.find(({ id }) => id === openId)
  // The id is handed on only once the page has loaded and turns out not to hold it, as with a link
  // to somebody who stands on page 3 while page 1 is shown.
  const { data: elsewhere } = useQuery(accountQuery((query.data && !onPage && openId) || ''))
  const account = onPage ?? (openId ? elsewhere?.[0] : undefined)
  // Changes only `account` and leaves the other parameters alone. With `replace`, going through
  // ten accounts adds nothing to the browser history, so Back leaves the list at once.
  const open = (id: string | null) =>
    setParams(
      (before) => {
        if (id) before.set('account', id)
        else before.delete('account')
        return before
      },
      { replace: true },
    )
  // Takes the first membership of each account; `?? []` makes `flatMap` drop those without one.
  // Accounts in [a, b], [] and [c] give [a, c].
  const placesOnPage = query.data?.data.flatMap(({ memberships }) => memberships[0]?.workspace_id ?? []) ?? []
  const { data: names = [] } = useQuery({ ...workspaceNamesQuery(placesOnPage), enabled: placesOnPage.length > 0 })
  // Has to look at the same first membership as `placesOnPage`, as no other names were asked for.
  const placeOf: NameOfPlace = ({ memberships }) => names.find(({ id }) => id === memberships[0]?.workspace_id)?.name
  const columns = columnsFor(open, placeOf)
  return (
    <>
      <Figures />
      <ListBar
        control={control}
        searchLabel={t('userManagement.search', 'Search by address or name')}
        columns={columns}
        without={['tab']}
      />
      <RecordTable
        control={control}
        query={query}
        columns={columns}
        total={control.state.search ? undefined : figures?.all}
        label={t('userManagement.accounts', 'Accounts')}
        nameOf={nameOf}
        openId={account?.id}
        listRow={(row) => ({
          onOpen: () => open(row.id),
          mark: <Avatar name={nameOf(row)} url={row.avatar_url} size={36} />,
          title: nameOf(row),
          detail: row.email,
          badge: <Origin email={row.email} place={placeOf(row)} />,
        })}
        actionsFor={
          mayDelete
            ? (rows, clear) => [
                {
                  label: t('userManagement.delete', 'Delete'),
                  icon: Trash2,
                  danger: true,
                  // The rows go into state before the selection is cleared, so the dialog still
                  // has them afterwards.
                  onSelect: () => {
                    setDeleted(rows)
                    clear()
                  },
                },
              ]
            : undefined
        }
        empty={<EmptyState icon={Users} title={t('userManagement.empty', 'No accounts yet')} />}
        noMatch={t('userManagement.noMatch', 'Nobody matches')}
        failed={t('userManagement.failed', 'Accounts could not be loaded')}
      />
      {account && (
        <AccountSheet
          key={account.id}
          account={account}
          onClose={() => open(null)}
          onDelete={mayDelete ? () => setDeleted([account]) : undefined}
        />
      )}
      {deleted && (
        <DeleteAccountsDialog accounts={deleted} onClose={() => setDeleted(undefined)} onDeleted={() => open(null)} />
      )}
    </>
  )
}
