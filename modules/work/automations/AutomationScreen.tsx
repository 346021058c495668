/*
 * Decides what stands at the address of one automation: a builder for a saved one, a builder for a
 * new one, or a frame with loading, error or empty state. The catalogue comes first, as both
 * builders need it. A new automation then waits for the rights, a saved one for its record. The
 * builder is mounted only once its data is there, with a key that gives each automation or draft a
 * fresh start.
 */
import { useQuery } from '@tanstack/react-query'
import { ChevronLeft, SearchX } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link, Navigate, useLocation, useNavigate, useParams } from 'react-router'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import { AutomationBuilder } from './AutomationBuilder'
import { automationQuery, automationsAddress, type AutomationDraft } from './automationsData'
import { useWorkflowCatalogue } from './useWorkflowCatalogue'

/**
 * Kept outside the component so that it is the same object on each render.
 */
const emptyDraft: AutomationDraft = { name: '', nodes: [] }

/**
 * Navigation state can be anything, so it is checked before use. The check ends at the presence of
 * the key "draft"; whoever navigates here must put a proper AutomationDraft under it.
 */
const isDraft = (state: unknown): state is { draft: AutomationDraft } =>
  typeof state === 'object' && state !== null && 'draft' in state

/** One automation with its steps and its runs; at "new" one that is not saved yet. */
export function AutomationScreen() {
  const { t } = useTranslation('automations')
  const { id = 'new' } = useParams()
  const navigate = useNavigate()
  // The router gives each navigation its own key, which serves below to tell one new draft from
  // the next.
  const { state, key }: { state: unknown; key: string } = useLocation()
  const catalogue = useWorkflowCatalogue()
  const isNew = id === 'new'
  const { canAccess, isLoading } = useModuleAccess()
  const canEdit = canAccess('projects', 'contribute')
  // "new" is no id of a stored record, so no request is made for it.
  const query = useQuery({ ...automationQuery(id), enabled: !isNew })
  const errorTitle = t('failed', 'The automation could not be loaded')
  const path = (
    <Link
      to={automationsAddress}
      className="touch-target relative shrink-0 text-sm text-muted-foreground hover:text-foreground"
    >
      <ChevronLeft size={18} className="sm:hidden rtl:-scale-x-100" aria-hidden />
      <span className="max-sm:sr-only">{t('nav:automations', 'Automations')} /</span>
    </Link>
  )
  // Keeps the title and the way back in place while the content is loading, has failed or is
  // empty.
  const frame = (content: React.ReactNode) => (
    <Page title={t('automation', 'Automation')} path={path}>
      {content}
    </Page>
  )
  // QueryView shows loading and errors here. Its child draws nothing, because once data has
  // arrived this branch is no longer taken.
  if (!catalogue.query.data)
    return frame(
      <QueryView query={catalogue.query} errorTitle={errorTitle}>
        {() => null}
      </QueryView>,
    )
  if (isNew) {
    // Waits for the rights before judging them. Deciding earlier could send away somebody who may
    // edit, and replace would leave no way back here.
    if (isLoading) return frame(<Skeleton />)
    if (!canEdit) return <Navigate to={automationsAddress} replace />
    // A draft from a sentence or a ready-made one comes along with the way here.
    const draft = isDraft(state) ? state.draft : emptyDraft
    // With the location key, going to "new" again with another draft mounts a new builder instead
    // of keeping the nodes of the earlier one.
    return <AutomationBuilder key={key} draft={draft} catalogue={catalogue} path={path} />
  }
  // Covers loading and failure as well as a query that ended without a record; the last is shown
  // as an automation that was deleted.
  if (!query.data) {
    return frame(
      <QueryView query={query} errorTitle={errorTitle}>
        {() => (
          <EmptyState
            icon={SearchX}
            title={t('gone', 'This automation is not here')}
            text={t('goneWhy', 'Somebody has deleted it')}
            actions={<Button onClick={() => void navigate(automationsAddress)}>{t('all', 'All automations')}</Button>}
          />
        )}
      </QueryView>,
    )
  }
  // The key is the id, so going from one automation to another does not carry the draft or the
  // opened step along.
  return <AutomationBuilder key={id} saved={query.data} catalogue={catalogue} path={path} />
}
