import { ArrowUpDown, Presentation } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { recordsOnPage } from '~/shared/records/listPlace'
import { useKnownPlace } from '~/shared/records/useKnownPlace'
import { useRecordList } from '~/shared/records/useRecordList'
import { DropdownSelect } from '~/shared/ui/DropdownSelect'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { Pagination } from '~/shared/ui/Pagination'
import { QueryView } from '~/shared/ui/QueryView'
import { Tabs } from '~/shared/ui/Tabs'
import { kindIn, leadList, requestKinds } from './demoRequests'
import { LeadTable } from './LeadTable'
import { useDemoRequests } from './useDemoRequests'

/** Who would like to see the product, as they wrote it on the website. */
export function DemoRequestsScreen() {
  const { t } = useTranslation('admin')
  const control = useRecordList(leadList)
  const { state, sortBy, change, setFilter } = control
  const kind = kindIn(state)
  const { query, changeState } = useDemoRequests(kind, state)
  const first = state.page * recordsOnPage
  useKnownPlace(control, query, recordsOnPage)
  const orders = [
    { value: '-created_at', label: t('demoLeadsDashboard.newest', 'Newest first') },
    { value: 'created_at', label: t('demoLeadsDashboard.oldest', 'Oldest first') },
    { value: 'name', label: t('demoLeadsDashboard.name', 'Name') },
    { value: 'status', label: t('common:statusLabel', 'Status') },
  ]
  return (
    <Page
      title={t('nav:demoRequests', 'Demo Requests')}
      ground="sheet"
      scrolls={false}
      actions={
        // Phones show no heads of columns to sort by.
        <span className="md:hidden">
          <DropdownSelect
            label={t('demoLeadsDashboard.sortedBy', 'Sorted by')}
            icon={ArrowUpDown}
            isObvious
            options={orders}
            value={state.sort}
            onChange={(sort) => change({ sort })}
          />
        </span>
      }
    >
      <Tabs
        isPageWide
        label={t('demoLeadsDashboard.kind', 'Kind of request')}
        tabs={requestKinds.map(({ value, label }) => ({ value, label: t(label.key, label.english) }))}
        value={kind}
        onChange={(value) => setFilter('of', value === 'chat_leads' ? [] : [value])}
      />
      <QueryView query={query} errorTitle={t('demoLeadsDashboard.failed', 'The requests could not be loaded')}>
        {({ data, totalCount: total }) =>
          total === 0 ? (
            <EmptyState
              icon={Presentation}
              title={t('demoLeadsDashboard.empty', 'No requests yet')}
              text={t('demoLeadsDashboard.emptyText', 'What people ask for on the website arrives here')}
            />
          ) : (
            <>
              <LeadTable
                leads={data}
                sort={state.sort}
                onSort={sortBy}
                onChange={(id, status) => changeState({ id, status })}
              />
              <Pagination
                first={first}
                count={data.length}
                total={total}
                hasMore={first + data.length < total}
                onPage={(step) => change({ page: state.page + step })}
              />
            </>
          )
        }
      </QueryView>
    </Page>
  )
}
