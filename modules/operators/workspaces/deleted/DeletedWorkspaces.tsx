/*
 * Shows deleted workspaces in a table, or ended accounts in their place, by a choice in the list
 * bar. The bar and the table share one `control`, so the state set in the bar is the state the
 * table's query is built from. From a row's menu a workspace can be restored or, after a question,
 * deleted for good; ids deleted for good are remembered and filtered out of whatever the query
 * answers.
 */
import { workspaceAddress } from '~/modules/operators/services/workspaceAddress'
import { useQuery } from '@tanstack/react-query'
import { RotateCcw, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { opensArea } from '~/packages/core/rights/opensArea'
import { useOperatorAreas } from '~/packages/core/rights/useOperatorAreas'
import { text } from '~/packages/core/text'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable, type RecordColumn } from '~/shared/records/RecordTable'
import type { ListControl } from '~/shared/records/useRecordList'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Avatar } from '~/shared/ui/Avatar'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Latin } from '~/shared/ui/Latin'
import { Moment } from '~/shared/ui/Moment'
import { RecordLink } from '~/shared/ui/RecordLink'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { deletedPageQuery, type DeletedWorkspace } from '~/modules/operators/workspaces/workspacesData'
import { ActorEmail } from '~/modules/operators/services/ActorEmail'
import { EndedAccounts } from './EndedAccounts'
import { useDeletedActions } from './useDeletedActions'

/**
 * Built once, outside any component, where the hook behind `t` cannot be called; the labels
 * therefore come from `text`. Columns without a `sort` name no field to sort by.
 */
const columns: RecordColumn<DeletedWorkspace>[] = [
  {
    id: 'name',
    label: text('admin:workspaces.name', 'Name'),
    sort: 'name',
    width: 220,
    grow: 2,
    cell: ({ id, name }) => (
      <span className="font-medium">
        <RecordLink name={name} href={workspaceAddress(id)} shape="square" />
      </span>
    ),
  },
  {
    id: 'slug',
    label: text('admin:workspaces.address', 'Address'),
    sort: 'slug',
    width: 140,
    cell: ({ slug }) => slug && <Latin>{slug}</Latin>,
  },
  {
    id: 'members',
    label: text('admin:workspaces.members', 'Members'),
    width: 90,
    isEnd: true,
    // The count comes as a list with one entry; where that entry is missing, 0 is shown.
    cell: ({ memberships }) => memberships[0]?.count ?? 0,
  },
  {
    id: 'deleted_at',
    label: text('admin:workspaces.deletedAt', 'Deleted on'),
    sort: 'deleted_at',
    width: 120,
    stays: true,
    cell: ({ deleted_at }) => deleted_at && <Moment value={deleted_at} />,
  },
  {
    id: 'deleted_by',
    label: text('admin:workspaces.deletedBy', 'By'),
    width: 190,
    cell: ({ deleted_by }) => <ActorEmail id={deleted_by} />,
  },
  {
    id: 'reason',
    label: text('admin:workspaces.reason', 'Reason'),
    width: 180,
    grow: 2,
    cell: ({ deletion_reason }) => deletion_reason,
  },
]

/** What was deleted and can still be brought back, and the accounts that ended. */
export function DeletedWorkspaces({ control }: { control: ListControl }) {
  const { t } = useTranslation('admin')
  // Kept only in this component, so each new visit begins with workspaces.
  const [kind, setKind] = useState<'workspaces' | 'accounts'>('workspaces')
  // Handed to the bar, which is drawn for both kinds; inside the table it would vanish with the
  // switch to accounts, and there would be no way back.
  const choice = (
    <SegmentedRadioGroup
      hideLabel
      size="sm"
      label={t('deletedWorkspaces.kind', 'What was deleted')}
      options={[
        { value: 'workspaces', label: t('workspaces.title', 'Workspaces') },
        { value: 'accounts', label: t('deletedWorkspaces.accounts', 'Accounts') },
      ]}
      value={kind}
      onChange={setKind}
    />
  )
  return (
    <>
      <ListBar
        control={control}
        searchLabel={t('workspaces.search', 'Search workspaces')}
        without={['state']}
        end={choice}
      />
      {kind === 'accounts' ? <EndedAccounts /> : <DeletedTable control={control} />}
    </>
  )
}

function DeletedTable({ control }: { control: ListControl }) {
  const { t } = useTranslation('admin')
  const query = useQuery(deletedPageQuery(control.state))
  // Lives as long as the table does: switching to accounts and back starts with an empty list and
  // relies on a fresh answer.
  const [purged, setPurged] = useState<string[]>([])
  const areas = useOperatorAreas()
  // The new id is added to the previous list through a function, so two deletions that end close
  // together are both kept. If the answer holds a, b and c while b is in `purged`, the table gets
  // a and c.
  const { restore, purge } = useDeletedActions((id) => setPurged((before) => [...before, id]))
  // A row that is gone for good never comes back from an older answer.
  const page = query.data && { ...query.data, data: query.data.data.filter(({ id }) => !purged.includes(id)) }
  // The mutation starts only after a yes; any other outcome of the question leaves the workspace
  // as it is.
  const askToPurge = async (workspace: DeletedWorkspace) => {
    const isMeant = await askToConfirm({
      title: t('deletedWorkspaces.purgeAsk', 'Delete {{name}} for good?', { name: workspace.name }),
      text: t('deletedWorkspaces.purgeText', 'Everything in it is lost, with all files. Nobody can bring it back.'),
      action: t('deletedWorkspaces.purge', 'Delete for good'),
      danger: true,
    })
    if (isMeant) purge.mutate(workspace)
  }
  // The query is passed on with its loading and error state intact, and only its data is exchanged
  // for the filtered page. Before the first answer `page` is undefined, just as the data would be.
  return (
    <RecordTable
      control={control}
      query={{ ...query, data: page }}
      columns={columns}
      label={t('workspaces.deleted', 'Deleted')}
      nameOf={(workspace) => workspace.name}
      listRow={({ id, name, deleted_at }) => ({
        href: workspaceAddress(id),
        mark: <Avatar name={name} size={36} shape="square" />,
        title: name,
        detail: deleted_at && <Moment value={deleted_at} />,
      })}
      menuOf={(workspace) => [
        opensArea(areas, 'workspaces') && {
          label: t('deletedWorkspaces.restore', 'Restore'),
          icon: RotateCcw,
          // Restoring starts at once, without a question. It depends on the area 'workspaces' and
          // deleting for good on 'purge', so an operator may see one entry without the other.
          onSelect: () => restore.mutate(workspace),
        },
        opensArea(areas, 'purge') && {
          label: t('deletedWorkspaces.purgeIt', 'Delete for good…'),
          icon: Trash2,
          danger: true,
          // The menu does not wait for the question, so the promise is dropped on purpose with
          // `void`.
          onSelect: () => void askToPurge(workspace),
        },
      ]}
      empty={<EmptyState icon={Trash2} title={t('deletedWorkspaces.empty', 'No deleted workspaces')} />}
      noMatch={t('deletedWorkspaces.empty', 'No deleted workspaces')}
      failed={t('deletedWorkspaces.failed', 'Deleted workspaces could not be loaded')}
    />
  )
}
