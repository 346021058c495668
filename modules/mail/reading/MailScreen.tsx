import { useFocusOnArrival } from '~/shared/ui/useFocusOnArrival'
import { MailClient } from './MailClient'

/** Mail, with its folders in the panel of the frame. */
export function MailScreen() {
  return (
    <main
      {...useFocusOnArrival()}
      className="flex min-h-0 min-w-0 flex-1 flex-col bg-card outline-none [--ground:hsl(var(--card))]"
    >
      <MailClient hasPanel />
    </main>
  )
}
