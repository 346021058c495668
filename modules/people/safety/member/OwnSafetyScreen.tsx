/*
 * Shows a person their own inspections, open actions and courses, and opens the dialogs for
 * reporting an incident, starting an inspection and finishing an action. Three separate queries
 * fill the three cards, so one that is slow or fails does not hold back the others. Inspections
 * pass through the queued writes first, so a submission still waiting on this device shows in the
 * list. Which dialog is open is held in one piece of state, and all dialogs close through the same
 * function.
 */
import { useQuery } from '@tanstack/react-query'
import { Check, ClipboardCheck, TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { FinishAction } from '~/modules/people/safety/dialogs/FinishAction'
import { IncidentDialog } from '~/modules/people/safety/dialogs/IncidentDialog'
import { StartInspection } from '~/modules/people/safety/dialogs/StartInspection'
import { ResultBadge } from '~/modules/people/safety/ResultBadge'
import { ownSafetyAddress } from '~/modules/people/safety/safety'
import {
  ownActionsQuery,
  ownInspectionsQuery,
  ownTrainingQuery,
  type OwnAction,
} from '~/modules/people/safety/safetyData'
import { useRows } from '~/modules/people/services/useRows'
import { MemberPage } from '~/shared/people/MemberPage'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useQueuedWrites } from '~/packages/core/offline/useQueuedWrites'
import { withQueuedWrites } from '~/packages/core/offline/withQueuedWrites'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { Card } from '~/shared/ui/Card'
import { CardRow } from '~/shared/ui/CardRow'
import { Day } from '~/shared/ui/Day'
import { QueryView } from '~/shared/ui/QueryView'

/** The person's part in safety: what they inspect, put right and learn, and reporting what happened. */
export function OwnSafetyScreen() {
  const { t } = useTranslation('safety')
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  // An address with "report" in its query leads straight to the incident dialog. The value does
  // not matter, as just its presence is tested.
  const [params, setParams] = useSearchParams()
  // Holds a word for the two dialogs that need nothing more, or the action itself for the one that
  // finishes it. As there is a single value, two dialogs cannot be open at once. The address is
  // read here on mounting and not again, so a later change to it does not open the dialog.
  const [opened, setOpened] = useState<'incident' | 'inspection' | OwnAction | undefined>(
    params.has('report') ? 'incident' : undefined,
  )
  // InspectScreen reads the same query and patches its cached list after submitting, which is why
  // a result can stand here before the server has been asked again.
  const inspections = useQuery(ownInspectionsQuery(workspaceId, userId))
  // What waits for a connection is done, also once the page was opened anew.
  const submitted = useQueuedWrites('plotvex_inspections')
  // Stays undefined until the list has loaded, so the QueryView below still sees a query without
  // data and not an empty list. The rest of the query is passed on as it is and just its data is
  // exchanged. The status decides whether a row is a link: "in_progress" leads to the questions,
  // and with any other status the row has no address, so a submitted inspection cannot be entered
  // from here.
  const known = inspections.data && withQueuedWrites(inspections.data, submitted)
  // Each row of these carries a button that puts the whole action into opened, which is what the
  // dialog for finishing it receives.
  const actions = useQuery(ownActionsQuery(workspaceId, userId))
  // Completed courses stay in the list with a check mark in place of the due date and the button.
  // A course with a content address is a link that opens in a new tab, and others show their name
  // as plain text.
  const training = useQuery(ownTrainingQuery(workspaceId, userId))
  // Used here for its change mutation alone, which sets an assignment to completed. The rows on
  // screen come from the training query above.
  const course = useRows('plotvex_training_assignments')
  // Handed to all three dialogs, whether they were opened by a button or by the address.
  const close = () => {
    setOpened(undefined)
    // Takes "report" out of the address, or loading the page again would open the dialog once
    // more. Replacing the entry keeps the Back button from returning to the address that opens it.
    // The other parameters go too, since an empty set is written.
    if (params.has('report')) setParams({}, { replace: true })
  }
  // The line a card shows when its list is empty. It takes words that are already translated.
  const quiet = (words: string) => <p className="px-4 pb-4 text-sm text-muted-foreground">{words}</p>
  // The dialogs stand after the cards and are mounted just while open, so each starts fresh. The
  // typeof test picks out an action, because the other values are strings or undefined.
  return (
    <MemberPage title={t('own.title', 'Safety')}>
      <div className="grid gap-5">
        <div className="grid gap-3 sm:grid-cols-2">
          <Button size="lg" variant="primary" icon={TriangleAlert} onClick={() => setOpened('incident')}>
            {t('incident.report', 'Report an incident')}
          </Button>
          <Button size="lg" icon={ClipboardCheck} onClick={() => setOpened('inspection')}>
            {t('inspection.start', 'Start an inspection')}
          </Button>
        </div>
        <Card title={t('own.inspections', 'My inspections')}>
          <QueryView
            query={{ ...inspections, data: known }}
            size="panel"
            empty={quiet(t('own.noInspections', 'Nothing to inspect'))}
          >
            {(all) => (
              <ul className="pb-2">
                {all.map((one) => (
                  <CardRow
                    key={one.id}
                    href={one.status === 'in_progress' ? `${ownSafetyAddress}/inspect/${one.id}` : undefined}
                  >
                    <span className="min-w-0 flex-1 py-1 wrap-anywhere">{one.title}</span>
                    <ResultBadge inspection={one} />
                  </CardRow>
                ))}
              </ul>
            )}
          </QueryView>
        </Card>
        <Card title={t('own.actions', 'To put right')}>
          <QueryView query={actions} size="panel" empty={quiet(t('own.noActions', 'Nothing to put right'))}>
            {(all) => (
              <ul className="pb-2">
                {all.map((action) => (
                  <CardRow key={action.id}>
                    <span className="min-w-0 flex-1 py-1">
                      <span className="block wrap-anywhere">{action.title}</span>
                      <span className="block truncate text-xs text-muted-foreground">{action.site?.name}</span>
                    </span>
                    <span className="text-muted-foreground">
                      <Day value={action.due_date} />
                    </span>
                    <Button size="sm" icon={Check} onClick={() => setOpened(action)}>
                      {t('result.done', 'Done')}
                    </Button>
                  </CardRow>
                ))}
              </ul>
            )}
          </QueryView>
        </Card>
        <Card title={t('own.training', 'My courses')}>
          <QueryView query={training} size="panel" empty={quiet(t('own.noTraining', 'No courses'))}>
            {(all) => (
              <ul className="pb-2">
                {all.map(({ id, status, due_date, course: given }) => (
                  <CardRow key={id}>
                    <span className="min-w-0 flex-1 py-1">
                      {given.content_url ? (
                        <a
                          href={given.content_url}
                          target="_blank"
                          rel="noopener noreferrer"
                          className="touch-target relative text-primary-text hover:underline"
                        >
                          {given.name}
                        </a>
                      ) : (
                        given.name
                      )}
                      <span className="block text-xs text-muted-foreground">
                        {[t('course.lasts', '{{count}} min', { count: given.duration_minutes }), given.description]
                          .filter(Boolean)
                          .join(' · ')}
                      </span>
                    </span>
                    {status !== 'completed' && (
                      <span className="text-muted-foreground">
                        <Day value={due_date} />
                      </span>
                    )}
                    {status === 'completed' ? (
                      <Check size={16} aria-label={t('result.done', 'Done')} className="text-green-text" />
                    ) : (
                      <Button size="sm" onClick={() => course.change.mutate({ id, changes: { status: 'completed' } })}>
                        {t('own.finished', 'Mark as done')}
                      </Button>
                    )}
                  </CardRow>
                ))}
              </ul>
            )}
          </QueryView>
        </Card>
      </div>
      {opened === 'incident' && <IncidentDialog onClose={close} />}
      {typeof opened === 'object' && <FinishAction action={opened} onClose={close} />}
      {opened === 'inspection' && <StartInspection isOwn onClose={close} />}
    </MemberPage>
  )
}
