import { FeedbackForm } from './FeedbackForm'
import type { FeedbackOpening } from './openFeedback'
import { useShellFeedbackConfig } from './useShellFeedbackConfig'

/** The form as the workspace wants it. */
export function ConfiguredForm(form: FeedbackOpening & { onClose: () => void }) {
  return <FeedbackForm config={useShellFeedbackConfig()} {...form} />
}
