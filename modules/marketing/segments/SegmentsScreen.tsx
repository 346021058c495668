import { useQuery } from '@tanstack/react-query'
import { ChartPie, Plus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useMarketingRights } from '~/modules/marketing/services/useMarketingRights'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable, type RecordColumn } from '~/shared/records/RecordTable'
import { useRecordList } from '~/shared/records/useRecordList'
import { Button } from '~/shared/ui/Button'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { RecordLink } from '~/shared/ui/RecordLink'
import { SegmentCount } from './SegmentCount'
import { SegmentDialog } from './SegmentDialog'
import { segmentAddress, segmentList } from './segments'
import { segmentsPageQuery, type Segment } from './segmentsData'

function Way({ segment }: { segment: Segment }) {
  const { t } = useTranslation('marketing')
  return segment.is_dynamic ? t('segments.byRules', 'By conditions') : t('segments.byHand', 'By hand')
}

const columns: RecordColumn<Segment>[] = [
  {
    id: 'name',
    label: text('marketing:name', 'Name'),
    sort: 'name',
    width: 220,
    grow: 2,
    cell: ({ id, name }) => (
      <span className="font-medium">
        <RecordLink name={name} href={segmentAddress(id)} hasMark={false} />
      </span>
    ),
  },
  {
    id: 'people',
    label: text('marketing:people', 'People'),
    width: 88,
    isEnd: true,
    stays: true,
    cell: (segment) => <SegmentCount segment={segment} />,
  },
  {
    id: 'way',
    label: text('marketing:segments.way', 'How people come in'),
    sort: 'is_dynamic',
    width: 160,
    cell: (segment) => <Way segment={segment} />,
  },
  {
    id: 'description',
    label: text('marketing:segments.description', 'Description'),
    width: 240,
    grow: 3,
    cell: ({ description }) => description,
  },
  {
    id: 'created',
    label: text('marketing:date', 'Date'),
    sort: 'created_at',
    width: 118,
    cell: ({ created_at }) => <Day value={created_at} />,
  },
]

/** Lists of people to write to: those that keep themselves by conditions, and those that are made by hand. */
export function SegmentsScreen() {
  const { t } = useTranslation('marketing')
  const control = useRecordList(segmentList)
  const page = useQuery(segmentsPageQuery(useWorkspaceId(), control.state))
  const { canEditLists: canEdit } = useMarketingRights()
  const newSegment = canEdit && (
    <Button variant="primary" icon={Plus} onClick={() => control.openNew()}>
      {t('nav:newSegment', 'New Segment')}
    </Button>
  )
  return (
    <Page title={t('segments.title', 'Segments')} ground="sheet" scrolls={false} actions={newSegment}>
      <ListBar control={control} searchLabel={t('segments.search', 'Search segments')} />
      <RecordTable
        control={control}
        query={page}
        columns={columns}
        label={t('segments.title', 'Segments')}
        nameOf={(segment) => segment.name}
        listRow={(segment) => ({
          href: segmentAddress(segment.id),
          title: segment.name,
          end: <SegmentCount segment={segment} />,
          detail: <Way segment={segment} />,
        })}
        empty={
          <EmptyState
            icon={ChartPie}
            title={t('segments.none', 'No segments yet')}
            text={t('segments.use', 'Group the people you write to together')}
            actions={newSegment}
          />
        }
        noMatch={t('segments.noMatch', 'No segments match')}
        failed={t('segments.failed', 'Segments could not be loaded')}
      />
      {control.newWith !== undefined && canEdit && <SegmentDialog onClose={control.closeNew} />}
    </Page>
  )
}
