/*
 * Shows a switch for the automations of one workspace and asks for a reason before it pauses them.
 * The list of pauses is the only source for the switch: a row for this workspace means off.
 * Switching on removes the pause at once, while switching off merely opens the dialog, whose
 * onPause does the work.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { pausesQuery, useAutomationControls } from '~/modules/operators/services/automationPause'
import { PauseDialog } from '~/modules/operators/services/PauseDialog'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Switch } from '~/shared/ui/Switch'

/** Stops the automations of one workspace, for a reason that its members read. */
export function AutomationPause({ workspaceId }: { workspaceId: string }) {
  const { t } = useTranslation('admin')
  const [isAsking, setAsking] = useState(false)
  const { data: pauses } = useQuery(pausesQuery)
  const { setWorkspacePause } = useAutomationControls()
  const pause = pauses?.find(({ workspace_id }) => workspace_id === workspaceId)
  // A row without a workspace_id stands for a pause of all workspaces. It changes the help text
  // but not the switch, which shows this workspace's own pause.
  const isWholePaused = pauses?.some(({ workspace_id }) => !workspace_id)
  // The workspace's own reason goes before the notice about all workspaces, so with both in force
  // the reason is shown.
  const help = pause?.reason
    ? t('pause.because', 'Paused: {{reason}}', { reason: pause.reason })
    : isWholePaused
      ? t('pause.everywhere', 'Automations are paused in all workspaces at the moment')
      : t('pause.help', 'While they are paused, none of them starts')
  // Until the pauses have loaded, a missing row proves nothing and the switch would read as on, so
  // it stays disabled. The dialog gets the promise of mutateAsync, and an empty reason is sent as
  // undefined.
  return (
    <>
      <Switch
        label={t('pause.title', 'Automations')}
        help={help}
        value={!pause}
        disabled={!pauses || setWorkspacePause.isPending}
        onChange={(isOn) => (isOn ? setWorkspacePause.mutate({ workspaceId, paused: false }) : setAsking(true))}
      />
      {isAsking && (
        <PauseDialog
          title={t('pause.askOne', 'Pause the automations of this workspace?')}
          isPausing={setWorkspacePause.isPending}
          onPause={(reason) =>
            setWorkspacePause.mutateAsync({ workspaceId, paused: true, reason: reason || undefined })
          }
          onClose={() => setAsking(false)}
        />
      )}
    </>
  )
}
