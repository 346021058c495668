import { useQueries } from '@tanstack/react-query'
import { Suspense } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import { SectionErrorBoundary } from '~/shared/errors/SectionErrorBoundary'
import { useFeatureParts } from '~/shared/nav/FeatureParts'
import { Skeleton } from '~/shared/ui/Skeleton'
import { Tabs } from '~/shared/ui/Tabs'

const history = 'timeline'

/** The timeline, or what the first tab shows in its place, and the tabs of other features. Without any of these there is no bar. */
export function useRecordTabs(kind: string, id: string, firstTab?: string) {
  const { t } = useTranslation()
  const [params, setParams] = useSearchParams()
  const offered = useFeatureParts(`${kind} tabs`).flatMap((part) =>
    part.tab ? [{ ...part.tab, Part: part.Part }] : [],
  )
  const counts = useQueries({
    queries: offered.map(({ id: tabId, count }) => ({
      queryKey: ['record-tab-count', tabId, id],
      queryFn: () => count?.(id) ?? null,
      enabled: count !== undefined,
    })),
  })
  const chosen = offered.find((one) => one.id === params.get('tab'))
  if (offered.length === 0) return { bar: null, tab: null }

  const tabs = [
    { value: history, label: firstTab ?? t('common:timeline', 'Timeline') },
    ...offered.map((one, index) => ({
      value: one.id,
      label: t(one.label.key, one.label.english),
      count: counts[index]?.data ?? undefined,
    })),
  ]
  const choose = (value: string) => setParams(value === history ? {} : { tab: value }, { replace: true })
  return {
    bar: (
      <div className="-mx-4 -mb-px px-4 md:-mx-6 md:px-6 [&_[role=tablist]]:border-b-0">
        <Tabs label={t('common:sections', 'Sections')} tabs={tabs} value={chosen?.id ?? history} onChange={choose} />
      </div>
    ),
    tab: chosen && (
      <SectionErrorBoundary key={chosen.id}>
        <Suspense fallback={<Skeleton rows={6} />}>
          <chosen.Part recordId={id} />
        </Suspense>
      </SectionErrorBoundary>
    ),
  }
}
