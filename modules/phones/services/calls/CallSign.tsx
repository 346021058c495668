/*
 * Shows one icon for a call, chosen by the first test that holds: missed, voicemail, inbound, and
 * outgoing for whatever is left. The order matters: an inbound call that counts as missed gets the
 * red sign, not the incoming one.
 */
import { PhoneIncoming, PhoneMissed, PhoneOutgoing, Voicemail } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type Call, isMissed } from './calls'

/** Who called whom, as a sign that is read aloud. */
export function CallSign({ call, size = 16 }: { call: Pick<Call, 'type' | 'direction' | 'status'>; size?: number }) {
  const { t } = useTranslation('calls')
  if (isMissed(call)) return <PhoneMissed size={size} className="text-red-text" aria-label={t('missed', 'Missed')} />
  const sign = { size, className: 'text-subtle-foreground' }
  if (call.type === 'voicemail') return <Voicemail {...sign} aria-label={t('voicemail', 'Voicemail')} />
  if (call.direction === 'inbound') return <PhoneIncoming {...sign} aria-label={t('incoming', 'Incoming')} />
  return <PhoneOutgoing {...sign} aria-label={t('outgoing', 'Outgoing')} />
}
