/*
 * Shows the setup checklist in its full form, with done steps included, from a single
 * useSetupChecklist call.
 */
import { SetupScore, SetupSteps } from './SetupSteps'
import { useSetupChecklist } from './useSetupChecklist'

/** The checklist where it always stands. */
export function FirstSteps({ onOpen }: { onOpen: (href: string) => void }) {
  const { title, readiness, progress } = useSetupChecklist()
  // The score waits for progress.data, while SetupSteps is rendered regardless, because it draws
  // the loading and error states itself.
  return (
    <>
      <h3 className="heading mb-2 text-lg">{title}</h3>
      {progress.data && <SetupScore readiness={readiness} />}
      <div className="mt-3">
        <SetupSteps readiness={readiness} progress={progress} onOpen={onOpen} />
      </div>
    </>
  )
}
