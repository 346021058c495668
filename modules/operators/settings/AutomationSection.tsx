/*
 * Shows whether automations run, and offers to pause or resume them for the whole platform. One
 * query delivers both kinds of pause, and the rows are split by whether they name a workspace.
 * Pausing goes through a dialog that asks for a reason, while resuming happens at once. Both use
 * the same mutation, so its pending state drives the button as well as the dialog.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { pausesQuery, useAutomationControls } from '~/modules/operators/services/automationPause'
import { PauseDialog } from '~/modules/operators/services/PauseDialog'
import { WorkspaceName } from '~/modules/operators/services/WorkspaceName'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'

/** Stops all automations, and names the workspaces whose own are paused. */
export function AutomationSection() {
  const { t } = useTranslation('admin')
  // The dialog is mounted just while this is true, so each opening starts with a fresh one. It
  // stands outside the QueryView, so whether it is mounted does not depend on the state of the
  // list.
  const [isAsking, setAsking] = useState(false)
  const { setGlobalPause } = useAutomationControls()
  return (
    <FormSection columns={1} title={t('pause.title', 'Automations')}>
      <QueryView
        query={useQuery(pausesQuery)}
        size="panel"
        errorTitle={t('pause.failed', 'The pauses could not be loaded')}
      >
        {(pauses) => {
          // A row without a workspace stands for the pause of everything. If there is one, it
          // decides the sentence and the button, whatever single pauses exist.
          const whole = pauses.find(({ workspace_id }) => !workspace_id)
          // These stay listed during a global pause too. With one global row and two for
          // workspaces, the text says that all are paused and the two still appear below.
          const single = pauses.filter(({ workspace_id }) => workspace_id)
          // An empty reason from the dialog is sent as undefined, so no blank text is passed on as
          // a reason. The dialog gets the promise of mutateAsync and can wait for the outcome,
          // whereas resuming uses mutate and waits for nothing.
          return (
            <div className="grid gap-4 text-sm">
              <div className="flex flex-wrap items-center gap-3">
                <p className="min-w-0 flex-1">
                  {whole ? (
                    <>
                      {whole.reason
                        ? t('pause.allFor', 'All are paused: {{reason}}', { reason: whole.reason })
                        : t('pause.all', 'All are paused')}
                      {' · '}
                      <Moment value={whole.created_at} />
                    </>
                  ) : single.length > 0 ? (
                    t('pause.runningElsewhere', 'They run in all workspaces except those below')
                  ) : (
                    t('pause.running', 'They run in all workspaces')
                  )}
                </p>
                {whole ? (
                  <Button
                    variant="primary"
                    loading={setGlobalPause.isPending}
                    onClick={() => setGlobalPause.mutate({ paused: false })}
                  >
                    {t('pause.resume', 'Resume')}
                  </Button>
                ) : (
                  <Button onClick={() => setAsking(true)}>{t('pause.pauseAll', 'Pause all…')}</Button>
                )}
              </div>
              {single.length > 0 && (
                <ul className="divide-y border-y">
                  {single.map(({ id, workspace_id, workspace_name, reason, created_at }) => (
                    <li key={id} className="flex items-center gap-3 py-2">
                      <WorkspaceName id={workspace_id} name={workspace_name} />
                      <span className="min-w-0 flex-1 truncate text-muted-foreground">{reason}</span>
                      <Moment value={created_at} />
                    </li>
                  ))}
                </ul>
              )}
            </div>
          )
        }}
      </QueryView>
      {isAsking && (
        <PauseDialog
          title={t('pause.askAll', 'Pause the automations of all workspaces?')}
          isPausing={setGlobalPause.isPending}
          onPause={(reason) => setGlobalPause.mutateAsync({ paused: true, reason: reason || undefined })}
          onClose={() => setAsking(false)}
        />
      )}
    </FormSection>
  )
}
