import { useQuery } from '@tanstack/react-query'
import { ListStart, Plus } from 'lucide-react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { CampaignTabs } from '~/modules/marketing/campaigns/CampaignTabs'
import { useMarketingRights } from '~/modules/marketing/services/useMarketingRights'
import { useNumber } from '~/modules/marketing/services/useNumber'
import type { Screen } from '~/shared/nav/feature'
import { Person } from '~/shared/people/Person'
import { ListBar } from '~/shared/records/ListBar'
import { readListState } from '~/shared/records/recordList'
import { RecordTable, type RecordColumn } from '~/shared/records/RecordTable'
import { StateBadge } from '~/shared/records/states'
import { useRecordList } from '~/shared/records/useRecordList'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { RecordLink } from '~/shared/ui/RecordLink'
import { sequenceAddress, sequenceList, sequenceStatus, sequenceStatuses } from './sequences'
import { sequencesPageQuery, type ListedSequence } from './sequencesData'

const Badge = ({ status }: { status: string }) => (
  <StateBadge states={sequenceStatuses} state={sequenceStatus(status)} stored={status} />
)

function Beginning({ sequence: { trigger_type, list } }: { sequence: ListedSequence }) {
  const { t } = useTranslation('sequences')
  return trigger_type === 'manual' ? t('byHand', 'Added by hand') : (list?.name ?? '—')
}

const Count = ({ value }: { value: number }) => <span className="tnum">{useNumber().number(value)}</span>

const columns: RecordColumn<ListedSequence>[] = [
  {
    id: 'name',
    label: text('marketing:name', 'Name'),
    sort: 'name',
    width: 220,
    grow: 2,
    cell: ({ id, name }) => (
      <span className="font-medium">
        <RecordLink name={name} href={sequenceAddress(id)} hasMark={false} />
      </span>
    ),
  },
  {
    id: 'status',
    label: text('marketing:statusLabel', 'Status'),
    sort: 'status',
    width: 112,
    stays: true,
    cell: ({ status }) => <Badge status={status} />,
  },
  {
    id: 'begins',
    label: text('sequences:beginsWith', 'Begins for'),
    width: 200,
    grow: 1,
    cell: (sequence) => <Beginning sequence={sequence} />,
  },
  {
    id: 'mails',
    label: text('sequences:mails', 'Emails'),
    sort: 'step_count',
    width: 80,
    isEnd: true,
    cell: ({ step_count }) => <Count value={step_count} />,
  },
  {
    id: 'people',
    label: text('sequences:people', 'People'),
    sort: 'enrolled_count',
    width: 80,
    isEnd: true,
    cell: ({ enrolled_count }) => <Count value={enrolled_count} />,
  },
  {
    id: 'author',
    label: text('marketing:author', 'Written by'),
    width: 96,
    grow: 0,
    cell: ({ created_by }) => created_by && <Person id={created_by} isFaceOnly />,
  },
]

/** Mails that follow each other by themselves. */
export function SequencesScreen() {
  const { t } = useTranslation('sequences')
  const navigate = useNavigate()
  const control = useRecordList(sequenceList)
  const page = useQuery(sequencesPageQuery(useWorkspaceId(), control.state))
  const { canSend } = useMarketingRights()
  const newSequence = canSend && (
    <Button variant="primary" icon={Plus} onClick={() => void navigate('/marketing/sequences/new')}>
      {t('nav:newSequence', 'New Sequence')}
    </Button>
  )
  return (
    <Page title={t('marketing:campaigns', 'Campaigns')} ground="sheet" scrolls={false} actions={newSequence}>
      <CampaignTabs />
      <ListBar control={control} searchLabel={t('search', 'Search sequences')} columns={columns} />
      <RecordTable
        control={control}
        query={page}
        columns={columns}
        label={t('sequences', 'Sequences')}
        nameOf={({ name }) => name}
        listRow={(sequence) => ({
          href: sequenceAddress(sequence.id),
          title: sequence.name,
          detail: <Beginning sequence={sequence} />,
          badge: <Badge status={sequence.status} />,
        })}
        empty={
          <EmptyState
            icon={ListStart}
            title={t('none', 'No sequences yet')}
            text={t('use', 'Follow up with a few emails that go out by themselves, such as after a fair')}
            actions={newSequence}
          />
        }
        noMatch={t('noMatch', 'No sequences match')}
        failed={t('failed', 'Sequences could not be loaded')}
      />
    </Page>
  )
}

SequencesScreen.readFirst = ((queryClient, workspaceId, address) => {
  void queryClient.prefetchQuery(sequencesPageQuery(workspaceId, readListState(sequenceList, address)))
}) satisfies Screen['readFirst']
