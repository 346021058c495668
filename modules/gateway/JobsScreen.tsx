import { useQuery } from '@tanstack/react-query'
import { ListChecks } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FilterBar } from '~/shared/ui/FilterBar'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { useSelectedApplication } from './client/useSelectedServiceToken'
import { gatewayJobsShown, jobsQuery } from './gatewayData'
import { JobTable } from './JobTable'
import { TokenSwitcher } from './TokenSwitcher'

/** The latest jobs of the gateway, with their state. */
export function JobsScreen() {
  const { t } = useTranslation('gateway')
  const [status, setStatus] = useState('')
  const application = useSelectedApplication()
  return (
    <Page title={t('jobs.title', 'Jobs')} ground="sheet" scrolls={false} actions={<TokenSwitcher />}>
      <FilterBar>
        <SegmentedRadioGroup
          hideLabel
          size="sm"
          label={t('common:statusLabel', 'Status')}
          options={[
            { value: '', label: t('jobs.all', 'All') },
            { value: 'processing', label: t('playground.statusProcessing', 'Processing') },
            { value: 'completed', label: t('playground.statusComplete', 'Complete') },
            { value: 'failed', label: t('playground.statusFailed', 'Failed') },
          ]}
          value={status}
          onChange={setStatus}
        />
      </FilterBar>
      <QueryView
        query={useQuery(jobsQuery(status, gatewayJobsShown, application))}
        errorTitle={t('jobs.notLoaded', 'The jobs could not be loaded')}
        empty={<EmptyState icon={ListChecks} title={t('jobs.noMatch', 'No jobs match')} />}
      >
        {(jobs) => <JobTable jobs={jobs} />}
      </QueryView>
    </Page>
  )
}
