/*
 * Shows a single companion app, picked by the slug in the address from the same cached list that
 * the companions tab uses. An app without a connection gets just the form to connect it. Once
 * connected, it gets the chain of steps, with the connection form moved into an accordion below.
 * The steps keep no progress here: it is read from the app's own step data and from its last
 * defaults operation.
 */
import { useQuery } from '@tanstack/react-query'
import { SearchX } from 'lucide-react'
import { useParams } from 'react-router'
import { OperationsStatusPanel } from '~/modules/operators/services/operations/OperationsStatusPanel'
import { lastOperationQuery } from '~/modules/operators/services/operations/operationsData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Accordion } from '~/shared/ui/Accordion'
import { BackToList } from '~/shared/ui/BackToList'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { companionsQuery, type CompanionApp } from './companionsData'
import { ColumnsStep } from './steps/ColumnsStep'
import { ConnectForm } from './steps/ConnectForm'
import { DefaultsStep } from './steps/DefaultsStep'
import { MappingStep } from './steps/MappingStep'
import { RulesStep } from './steps/RulesStep'
import { TestStep } from './steps/TestStep'

/** One companion app, from top to bottom in the order in which it moves to the platform. */
export function CompanionScreen() {
  const { t } = useTranslation('rollout')
  const { slug = '' } = useParams()
  const apps = useQuery(companionsQuery)
  // Undefined both while the list loads and when no app has this slug. The title falls back to the
  // general name in both cases; the message about a missing app sits inside QueryView, next to its
  // loading and error handling.
  const app = apps.data?.find((one) => one.slug === slug)
  return (
    <Page
      title={app?.name ?? t('apps.companions', 'Companion apps')}
      path={<BackToList href="/super-admin/apps" />}
      width="page"
    >
      <OperationsStatusPanel />
      <QueryView query={apps} errorTitle={t('apps.failed', 'Companion apps could not be loaded')}>
        {() =>
          !app ? (
            <EmptyState icon={SearchX} title={t('apps.missing', 'There is no such companion app')} />
          ) : app.steps?.is_connected ? (
            <>
              <WaySteps key={slug} app={app} />
              <Accordion
                sections={[
                  {
                    title: t('apps.address', 'Database address'),
                    content: <ConnectForm app={app} />,
                  },
                ]}
              />
            </>
          ) : (
            <ConnectForm app={app} />
          )
        }
      </QueryView>
    </Page>
  )
}

/** Each step opens when the one before is done. */
function WaySteps({ app }: { app: CompanionApp }) {
  const { slug, steps } = app
  // Unlike the other steps, the defaults have no timestamp among the app's steps, so their state
  // comes from the last operation of that kind for this slug.
  const defaults = useQuery(lastOperationQuery('defaults', slug)).data
  // Only a completed execute run without failures counts. A completed run with failed at 2 leaves
  // the defaults step undone and the rules closed. While the query is loading, this is false as
  // well.
  const hasDefaults = defaults?.operation === 'execute' && defaults.status === 'completed' && defaults.failed === 0
  const isTested = Boolean(steps?.tested_at)
  // Each flag includes the one before it, so a leftover timestamp cannot open a later step. With
  // mapped_at and matched_at set but tested_at empty, all three are false and only the test can be
  // worked on.
  const isMapped = isTested && Boolean(steps?.mapped_at)
  const isMatched = isMapped && Boolean(steps?.matched_at)
  return (
    <ol className="grid gap-4">
      <TestStep slug={slug} isDone={isTested} />
      <MappingStep slug={slug} isOpen={isTested} isDone={isMapped} />
      <ColumnsStep slug={slug} isOpen={isMapped} isDone={isMatched} />
      <DefaultsStep slug={slug} isOpen={isMatched} isDone={isMatched && hasDefaults} />
      <RulesStep slug={slug} isOpen={isMatched && hasDefaults} />
    </ol>
  )
}
