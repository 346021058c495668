import { text } from '~/packages/core/text'
import type { Text } from '~/packages/core/text'
import type { Tone } from '~/shared/ui/tones'

/** How far a fix is, in the words of the service. */
export const ciraloSteps: Record<string, { label: Text; tone: Tone } | undefined> = {
  created: { label: text('support:autoFix.created', 'Handed over'), tone: 'neutral' },
  picked_up: { label: text('support:autoFix.pickedUp', 'Picked up'), tone: 'blue' },
  fixed: { label: text('support:autoFix.fixed', 'Fixed'), tone: 'teal' },
  released: { label: text('support:autoFix.released', 'Released'), tone: 'green' },
  failed: { label: text('support:autoFix.failedStep', 'Not fixed'), tone: 'red' },
}
