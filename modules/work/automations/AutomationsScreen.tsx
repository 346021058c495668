/*
 * Lists the automations of the workspace, with a second tab for the runs of all of them. The
 * screen loads the catalogue first, because the rows need it to put steps into words and to find
 * problems. AutomationList then loads the automations, and AutomationRows draws those in view.
 * Creating, drafting and templates appear only for those who may edit; the others see the list
 * with its switches disabled.
 */
import { arrow } from '~/packages/core/languages/arrow'
import { useQuery } from '@tanstack/react-query'
import { Plus, Workflow } from 'lucide-react'
import { useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link, useNavigate, useSearchParams } from 'react-router'
import { nodesOf } from '~/packages/core/automations/workflowNode'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { Switch } from '~/shared/ui/Switch'
import { Tabs } from '~/shared/ui/Tabs'
import { useRowsInView } from '~/shared/ui/useRowsInView'
import { Moment } from '~/shared/ui/Moment'
import { automationAddress, automationsQuery, type ListedAutomation } from './automationsData'
import { DraftField } from './DraftField'
import { PausedNotice } from './PausedNotice'
import { problemsOf } from './problems'
import { RunList } from './RunList'
import { RunStatusBadge } from './RunStatusBadge'
import { Templates } from './Templates'
import { useAutomationChanges } from './useAutomationChanges'
import { useStepWords } from './useStepWords'
import { useWorkflowCatalogue, type WorkflowCatalogue } from './useWorkflowCatalogue'

/** What the workspace lets run by itself. */
export function AutomationsScreen() {
  const { t } = useTranslation('automations')
  const navigate = useNavigate()
  const [params, setParams] = useSearchParams()
  const canEdit = useModuleAccess().canAccess('projects', 'contribute')
  const catalogue = useWorkflowCatalogue()
  const title = t('nav:automations', 'Automations')
  // The tab lives in the address, so a reload or a shared link opens the same one. Any value other
  // than "runs" shows the list, and going back to the list removes the parameter instead of
  // writing "all".
  const tab = params.get('tab') === 'runs' ? 'runs' : 'all'
  return (
    <Page
      title={title}
      width="page"
      actions={
        canEdit && (
          <Button variant="primary" icon={Plus} onClick={() => void navigate(automationAddress('new'))}>
            {t('new', 'New Automation')}
          </Button>
        )
      }
    >
      <Tabs
        label={title}
        tabs={[
          { value: 'all', label: t('all', 'All automations') },
          { value: 'runs', label: t('runs', 'Runs') },
        ]}
        value={tab}
        onChange={(next) => setParams(next === 'runs' ? { tab: next } : {}, { replace: true })}
      />
      <div className="pt-4">
        <PausedNotice />
        <QueryView query={catalogue.query} errorTitle={t('listFailed', 'The automations could not be loaded')}>
          {() =>
            tab === 'runs' ? (
              <RunList catalogue={catalogue} />
            ) : (
              <>
                {canEdit && <DraftField catalogue={catalogue} />}
                <AutomationList catalogue={catalogue} canEdit={canEdit} />
                {canEdit && <Templates catalogue={catalogue} />}
              </>
            )
          }
        </QueryView>
      </div>
    </Page>
  )
}

/**
 * The right to edit is handed down from the screen and not asked for again in each row.
 */
type ListProps = { catalogue: WorkflowCatalogue; canEdit: boolean }

/**
 * A query view of its own inside that of the catalogue: if the list fails to load, the field for
 * drafting and the templates around it stay usable.
 */
function AutomationList({ catalogue, canEdit }: ListProps) {
  const { t } = useTranslation('automations')
  const query = useQuery(automationsQuery(useWorkspaceId()))
  return (
    <QueryView
      query={query}
      size="panel"
      errorTitle={t('listFailed', 'The automations could not be loaded')}
      empty={
        <EmptyState
          size="panel"
          icon={Workflow}
          title={t('empty', 'Nothing runs by itself yet')}
          text={t('emptyUse', 'Let routine work be done as soon as something happens, or at a certain time')}
        />
      }
    >
      {(automations) => <AutomationRows automations={automations} catalogue={catalogue} canEdit={canEdit} />}
    </QueryView>
  )
}

/**
 * In pixels, and used twice: to work out which rows are in view and as the fixed height of each
 * row. Both must agree, or the rows drawn would not be those at the scroll position. This is also
 * why name and description are cut off instead of wrapping.
 */
const rowHeight = 64

function AutomationRows({ automations, catalogue, canEdit }: ListProps & { automations: ListedAutomation[] }) {
  const { t } = useTranslation('automations')
  const words = useStepWords(catalogue)
  // One change object serves all rows, so a row compares the id in change.variables with its own.
  // While one automation is being switched, the switches of the others stay usable.
  const { change } = useAutomationChanges()
  const list = useRef<HTMLUListElement>(null)
  // Rows from first up to but not including end are drawn: with first 10 and end 25 these are the
  // 15 rows at index 10 to 24. The style goes on the list element itself.
  const { first, end, style } = useRowsInView({ scroller: list, count: automations.length, rowHeight })

  /** "A deal’s stage changes → Create a task" */
  const describe = (automation: ListedAutomation): string => {
    // The steps are stored in a raw form and pass through nodesOf before anything reads them.
    const nodes = nodesOf(automation.steps)
    // An automation without steps has no trigger to describe, and the optional reads below then
    // give undefined.
    const trigger = nodes[0] && words.describe(nodes[0], catalogue.fieldsOf(nodes))
    // Uses || and not ??, so an empty detail gives way to the title as well. Empty parts are
    // dropped before joining, so an automation without actions shows its trigger alone and no
    // arrow that points at nothing.
    return [trigger?.detail || trigger?.title, words.automationActionSummary(automation)]
      .filter(Boolean)
      .join(` ${arrow()} `)
  }
  // The link in each row spreads an invisible layer over the whole row, which works because the
  // row is positioned. The switch sits in a positioned element that comes later, so it lies above
  // that layer and a click on it does not open the automation. The switch can be turned off
  // whatever problems the steps have; turning it on needs steps without problems.
  return (
    <ul ref={list} style={style} className="mt-4 divide-y rounded-lg border bg-card">
      {automations.slice(first, end).map((automation) => {
        const { id, name, steps, is_active, stopped_reason, runs } = automation
        // The first entry of runs stands for the latest state of the row, so it relies on the
        // order the query delivers. An automation that has never run has an empty list, and the
        // time and badge are left out.
        const [run] = runs
        return (
          <li
            key={id}
            style={{ height: rowHeight }}
            className="relative flex items-center gap-3 px-4 hover:bg-hover md:gap-4"
          >
            <div className="min-w-0 flex-1">
              {/* The whole row opens it. */}
              <Link
                to={automationAddress(id)}
                className="block truncate text-sm font-medium after:absolute after:inset-0"
              >
                {name}
              </Link>
              <p className="truncate text-xs text-muted-foreground">
                {stopped_reason && <span className="text-red-text">{t('stopped', 'It was stopped.')} </span>}
                {describe(automation)}
              </p>
            </div>
            {run && (
              <span className="flex shrink-0 items-center gap-2 text-xs text-muted-foreground">
                <span className="max-sm:hidden">
                  <Moment value={run.created_at} />
                </span>
                <RunStatusBadge status={run.status} isBrief />
              </span>
            )}
            <span className="relative">
              <Switch
                hideLabel
                label={t('switchOn', 'Switch “{{name}}” on', { name })}
                value={is_active}
                disabled={
                  !canEdit ||
                  (change.isPending && change.variables.id === id) ||
                  (!is_active && problemsOf(nodesOf(steps), catalogue).length > 0)
                }
                onChange={(next) => change.mutate({ id, is_active: next })}
              />
            </span>
          </li>
        )
      })}
    </ul>
  )
}
