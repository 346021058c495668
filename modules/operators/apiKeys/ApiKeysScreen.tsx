/*
 * Shows the API keys of all workspaces with their figures, and lets an operator with the right
 * area revoke one. The state from useRecordList is shared: the status pills and the list bar write
 * filters, search and sort into it, and keysPageQuery turns it into the request behind the table.
 * The figures come from a query of their own. Revoking goes from the row menu through a question
 * to a mutation, which afterwards invalidates both queries so that rows and figures agree again.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Ban, KeyRound } from 'lucide-react'
import { workspaceAddress } from '~/modules/operators/services/workspaceAddress'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { opensArea } from '~/packages/core/rights/opensArea'
import { useOperatorAreas } from '~/packages/core/rights/useOperatorAreas'
import { text } from '~/packages/core/text'
import { changeRow } from '~/shared/records/changeRow'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable, type RecordColumn } from '~/shared/records/RecordTable'
import { StateBadge, StatePills } from '~/shared/records/states'
import { useRecordList } from '~/shared/records/useRecordList'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { Latin } from '~/shared/ui/Latin'
import { Moment } from '~/shared/ui/Moment'
import { Page } from '~/shared/ui/Page'
import { RecordLink } from '~/shared/ui/RecordLink'
import { showToast } from '~/shared/ui/showToast'
import { allKeys, keyList, keyStatus, keyStatuses, type KeyStatus } from './apiKeys'
import { keysPageQuery, keyStatsQuery, type ListedKey } from './apiKeysData'

/**
 * The status is worked out from the row and the clock whenever the badge renders, since no column
 * holds it. A key whose expires_at passed a minute ago reads as expired although its is_active is
 * still true. Table cells and list rows share this, so both show the same.
 */
const badgeOf = (key: ListedKey) => {
  const state = keyStatus(key, new Date())
  return <StateBadge states={keyStatuses} state={state} stored={state} />
}

function WorkspaceName({ row }: { row: ListedKey }) {
  const { t } = useTranslation('admin')
  // The joined workspace can be absent from a row; reading its name without this check would break
  // the whole table.
  if (!row.workspace) return t('apiKeys.unknown', 'Unknown')
  return <RecordLink name={row.workspace.name} href={workspaceAddress(row.workspace_id)} hasMark={false} />
}

const columns: RecordColumn<ListedKey>[] = [
  {
    id: 'name',
    label: text('admin:apiKeys.name', 'Name'),
    sort: 'name',
    width: 200,
    grow: 2,
    cell: ({ name }) => <span className="font-medium">{name}</span>,
  },
  {
    id: 'key_prefix',
    label: text('admin:apiKeys.key', 'Key'),
    width: 130,
    // The query loads only key_prefix, so the ellipsis tells the reader that the key goes on.
    cell: ({ key_prefix }) => <Latin>{`${key_prefix}…`}</Latin>,
  },
  {
    id: 'workspace',
    label: text('admin:apiKeys.workspace', 'Workspace'),
    width: 180,
    cell: (row) => <WorkspaceName row={row} />,
  },
  { id: 'status', label: text('common:statusLabel', 'Status'), width: 110, stays: true, cell: badgeOf },
  {
    id: 'last_used_at',
    label: text('admin:apiKeys.lastUsed', 'Last used'),
    sort: 'last_used_at',
    width: 110,
    // A null value is returned as it is, and React renders nothing for it: the cell stays empty
    // instead of showing a wrong moment.
    cell: ({ last_used_at }) => last_used_at && <Moment value={last_used_at} />,
  },
  {
    id: 'expires_at',
    label: text('admin:apiKeys.expires', 'Expires'),
    sort: 'expires_at',
    width: 110,
    cell: ({ expires_at }) => expires_at && <Moment value={expires_at} />,
  },
]

/** The keys of all workspaces, and the way to revoke one. */
export function ApiKeysScreen() {
  const { t, i18n } = useTranslation('admin')
  const queryClient = useQueryClient()
  const control = useRecordList(keyList)
  const { data: stats } = useQuery(keyStatsQuery)
  // Filters hold a list of values for each id. This screen sets at most one status, and
  // keysPageQuery also reads just the first, so pills and rows follow the same value. Undefined
  // means that no status is chosen.
  const status = control.state.filters.status?.[0]
  // Without this area the row menu stays empty. It is also empty for a key that has revoked_at, so
  // a revoked key is not offered for revoking again.
  const mayRevoke = opensArea(useOperatorAreas(), 'workspaces')
  const revoke = useMutation({
    // Both fields are written together because they are asked for separately: active keys need
    // is_active true and no revoked_at, while the revoked ones are found by revoked_at alone.
    // Setting just is_active would drop the key from the active count without adding it to the
    // revoked one.
    mutationFn: ({ id }: ListedKey) =>
      changeRow('api_keys', id, { is_active: false, revoked_at: new Date().toISOString() }),
    meta: { failureTitle: t('apiKeys.notRevoked', 'Failed to revoke') },
    onSuccess: () => {
      showToast({ title: t('apiKeys.revokedNow', 'API key revoked') })
      // Query keys match by whole parts, so 'api-keys' does not cover 'api-keys-stats' and both
      // must be named. Returning the promise keeps the mutation pending until the refetches have
      // ended.
      return Promise.all(
        ['api-keys', 'api-keys-stats'].map((list) => queryClient.invalidateQueries({ queryKey: [list] })),
      )
    },
  })
  // The mutation starts only after the answer to the question; a refusal leaves the row untouched.
  const askToRevoke = async (key: ListedKey) => {
    const isMeant = await askToConfirm({
      title: t('apiKeys.revokeAsk', 'Revoke {{name}}?', { name: key.name }),
      text: t('apiKeys.revokeText', 'Programs that use it lose access at once. This cannot be undone.'),
      action: t('apiKeys.revoke', 'Revoke'),
      danger: true,
    })
    if (isMeant) revoke.mutate(key)
  }
  // Undefined passes through while the figures are loading, so a missing figure is not mistaken
  // for 0. A loaded 1234 becomes "1,234" in English and "1.234" in German.
  const write = (number: number | undefined) => number?.toLocaleString(i18n.language)
  return (
    <Page title={t('nav:apiKeys', 'API Keys')} ground="sheet" scrolls={false}>
      <FigureStrip
        figures={[
          { label: t('apiKeys.total', 'Total'), value: write(stats?.total) },
          { label: t('apiKeys.active', 'Active'), value: write(stats?.active) },
          { label: t('apiKeys.revoked', 'Revoked'), value: write(stats?.revoked) },
          { label: t('apiKeys.usedToday', 'Used today'), value: write(stats?.usedToday) },
        ]}
      />
      <StatePills
        states={keyStatuses}
        all={allKeys}
        value={status && status in keyStatuses ? (status as KeyStatus) : 'all'}
        onChange={(next) => control.setFilter('status', next === 'all' ? [] : [next])}
        counts={stats && { all: stats.total, active: stats.active, revoked: stats.revoked, expired: stats.expired }}
      />
      <ListBar
        control={control}
        searchLabel={t('apiKeys.search', 'Search keys')}
        columns={columns}
        without={['status']}
      />
      <RecordTable
        control={control}
        query={useQuery(keysPageQuery(control.state))}
        columns={columns}
        label={t('nav:apiKeys', 'API Keys')}
        nameOf={(key) => key.name}
        listRow={(key) => ({ title: key.name, detail: key.workspace?.name, badge: badgeOf(key) })}
        menuOf={(key) =>
          key.revoked_at || !mayRevoke
            ? []
            : [
                {
                  label: t('apiKeys.revokeIt', 'Revoke…'),
                  icon: Ban,
                  danger: true,
                  onSelect: () => void askToRevoke(key),
                },
              ]
        }
        empty={<EmptyState icon={KeyRound} title={t('apiKeys.empty', 'No API keys yet')} />}
        noMatch={t('apiKeys.noMatch', 'No API keys match')}
        failed={t('apiKeys.failed', 'API keys could not be loaded')}
      />
    </Page>
  )
}
