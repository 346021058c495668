/*
 * Keeps the open tab in the address and draws one of three views for it. The queries are made
 * here, above the tabs, because each tab shows its count even while another is open. Details and
 * review hand their query to a `FileQueue`, which calls back with a file, `next` and `skip` to
 * draw the fitting form; suggestions load inside their own tab. Changing tabs replaces the entry
 * in the history, so going back leaves the screen instead of walking through the tabs.
 */
import { useQuery } from '@tanstack/react-query'
import { Navigate, useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { BackToList } from '~/shared/ui/BackToList'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { DetailsForm } from './DetailsForm'
import { FileQueue } from './FileQueue'
import { LifecycleForm } from './LifecycleForm'
import { SuggestionsTab } from './SuggestionsTab'
import { suggestionsQuery } from './useAiSuggestions'
import { useLifecycleReviewItems, useMissingMetadataAssets } from './useReviewQueues'

/**
 * The values that `tab` may have in the address, and the source of the type of `tab` below.
 */
const tabs = ['details', 'review', 'suggestions'] as const

/** Files that need somebody: without details, past their time, or with a proposal by AI. */
export function ReviewScreen() {
  const { t } = useTranslation('tidy')
  const [params, setParams] = useSearchParams()
  const workspaceId = useWorkspaceId()
  const { canAccess, isLoading } = useModuleAccess()
  const details = useMissingMetadataAssets()
  const lifecycle = useLifecycleReviewItems()
  // Has the same key as the waiting list in `SuggestionsTab`, so the count and that list share one
  // cache entry.
  const suggestions = useQuery(suggestionsQuery(workspaceId, 'pending'))
  // The address can hold any text: `?tab=review` opens the review, while `?tab=other` or no tab at
  // all opens the details.
  const tab = tabs.find((one) => one === params.get('tab')) ?? 'details'
  // Waits until the rights are loaded, or people who may contribute would be sent away too early.
  // It stands below the hooks because React needs them in the same order on each render.
  if (!isLoading && !canAccess('assets', 'contribute')) return <Navigate to="/brand/dam" replace />
  return (
    <Page
      title={t('title', 'Tidy up')}
      ground="sheet"
      scrolls={false}
      path={<BackToList href="/brand/dam" label={t('back', 'Back to the overview')} />}
    >
      <Tabs
        isPageWide
        label={t('title', 'Tidy up')}
        value={tab}
        onChange={(next) => setParams({ tab: next }, { replace: true })}
        tabs={[
          { value: 'details', label: t('tab.details', 'Details'), count: details.data?.length },
          { value: 'review', label: t('tab.review', 'Review'), count: lifecycle.data?.length },
          { value: 'suggestions', label: t('tab.suggestions', 'Suggestions'), count: suggestions.data?.length },
        ]}
      />
      {tab === 'details' && (
        <FileQueue
          key="details"
          query={details}
          done={{
            title: t('detailsDone', 'All files have details'),
            text: t('detailsDoneText', 'New files without tags appear here'),
          }}
        >
          {(file, next, skip) => <DetailsForm file={file} next={next} skip={skip} />}
        </FileQueue>
      )}
      {tab === 'review' && (
        <FileQueue
          key="review"
          query={lifecycle}
          done={{
            title: t('reviewDone', 'Nothing to review'),
            text: t('reviewDoneText', 'Outdated files, and those close to their last day, appear here'),
          }}
        >
          {(file, next, skip) => <LifecycleForm file={file} next={next} skip={skip} />}
        </FileQueue>
      )}
      {tab === 'suggestions' && <SuggestionsTab />}
    </Page>
  )
}
