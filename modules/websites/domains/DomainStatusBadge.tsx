/*
 * Turns the stored status of a domain into a coloured badge: a table gives the tone and a
 * translatable label, and the component translates that label while rendering.
 */
import { text, type Text } from '~/packages/core/text'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import type { Tone } from '~/shared/ui/tones'

const states: Record<string, [Tone, Text] | undefined> = {
  active: ['green', text('sites:domain.active', 'Active')],
  pending: ['amber', text('sites:domain.pending', 'Pending')],
  processing: ['blue', text('sites:domain.processing', 'Processing')],
  expired: ['red', text('sites:domain.expired', 'Expired')],
  failed: ['red', text('sites:domain.failed', 'Failed')],
  cancelled: ['neutral', text('sites:domain.cancelled', 'Cancelled')],
}

/** How far a domain has come; what nobody knows here is shown as it is. */
export function DomainStatusBadge({ status }: { status: string }) {
  const { t } = useTranslation('sites')
  // A status outside the table gets the neutral tone and no words, so its raw text becomes the
  // label: "transferring" would read just that.
  const [tone, words] = states[status] ?? ['neutral' as const, undefined]
  return <StatusBadge status={status} variant={tone} label={words ? t(words.key, words.english) : status} />
}
