/*
 * Puts three onboarding figures above two tabs, one with the new hires and one with the journeys,
 * and opens the dialog for a new journey. The tab lives in the address, so links can lead straight
 * to either one. The stats are loaded once here and serve both the figures and the list of hires.
 * Once a journey is created, the screen navigates to that journey's own page.
 */
import { useQuery } from '@tanstack/react-query'
import { Plus, Route } from 'lucide-react'
import { useState } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { Tabs } from '~/shared/ui/Tabs'
import { JourneyRow } from './JourneyRow'
import { NewHires } from './NewHires'
import { journeysQuery } from './onboardingData'
import { useOnboardingStats } from './useOnboardingStats'

/**
 * Imported on demand, so the code of the dialog need not be part of what this screen loads with.
 */
const NewJourney = promptPart(() => import('./NewJourney').then((file) => file.NewJourney))

/** Who has just begun and how far they are, and the journeys on which people begin. */
export function OnboardingScreen() {
  const { t, i18n } = useTranslation('journeys')
  const [params, setParams] = useSearchParams()
  const navigate = useNavigate()
  const [isAdding, setAdding] = useState(false)
  // Called without a company, unlike on the card, which passes the one chosen in HR.
  const stats = useOnboardingStats()
  // Queried on both tabs, because the count on the journeys tab is visible while the hires are
  // shown.
  const journeys = useQuery(journeysQuery(useWorkspaceId()))
  // An absent or unknown tab in the address falls back to the hires. Choosing that tab therefore
  // clears the parameters instead of writing a value, and it replaces the history entry, so that
  // going back leaves the screen rather than stepping through tabs.
  const tab = params.get('tab') === 'journeys' ? 'journeys' : 'people'
  // Passes undefined through while the stats are loading, so a figure that is not known yet
  // differs from a real 0.
  const write = (value: number | undefined) => value?.toLocaleString(i18n.language)
  // The rates come as 0 to 100, while the percent style multiplies by 100 itself: 45 becomes 0.45
  // and is written as 45% in English. The check is against undefined because a rate of 0 has to be
  // written too.
  const percent = (value: number | undefined) =>
    value !== undefined ? (value / 100).toLocaleString(i18n.language, { style: 'percent' }) : undefined
  // Used twice, at the top of the page and in the empty state of the journeys, and both set the
  // same state.
  const add = (
    <Button variant="primary" icon={Plus} onClick={() => setAdding(true)}>
      {t('new', 'New Journey')}
    </Button>
  )
  return (
    <Page
      title={t('title', 'Onboarding')}
      ground="sheet"
      scrolls={false}
      path={<BackToList href="/hr" label={t('policies:toHr', 'Go to HR')} />}
      actions={add}
    >
      <FigureStrip
        figures={[
          { label: t('figure.hires', 'Started in the last 90 days'), value: write(stats.data?.hires.length) },
          { label: t('figure.done', 'Steps done'), value: percent(stats.data?.avgCompletionRate) },
          { label: t('figure.buddy', 'Have a buddy'), value: percent(stats.data?.buddyAssignmentRate) },
        ]}
      />
      <Tabs
        isPageWide
        label={t('title', 'Onboarding')}
        value={tab}
        onChange={(next) => setParams(next === 'people' ? {} : { tab: next }, { replace: true })}
        tabs={[
          { value: 'people', label: t('people', 'New colleagues') },
          { value: 'journeys', label: t('journeys', 'Journeys'), count: journeys.data?.length },
        ]}
      />
      <div className="scroll-region">
        {tab === 'people' ? (
          <NewHires stats={stats} />
        ) : (
          <QueryView
            query={journeys}
            errorTitle={t('failed', 'The journeys could not be loaded')}
            empty={
              <EmptyState
                icon={Route}
                title={t('empty', 'No journeys yet')}
                text={t('use', 'Choose a template, and everybody you hire gets it automatically')}
                actions={add}
              />
            }
          >
            {(all) => (
              <ul aria-label={t('journeys', 'Journeys')} className="divide-y border-b">
                {all.map((journey) => (
                  <JourneyRow key={journey.id} journey={journey} />
                ))}
              </ul>
            )}
          </QueryView>
        )}
      </div>
      {isAdding && (
        <NewJourney onClose={() => setAdding(false)} onCreated={(id) => void navigate(`/hr/onboarding/${id}`)} />
      )}
    </Page>
  )
}
