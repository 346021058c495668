import { envelopeStatus, envelopeStatuses } from '~/modules/legal/services/signing/envelopes'
import { StateBadge } from '~/shared/records/states'

export function EnvelopeBadge({ status }: { status: string }) {
  return <StateBadge states={envelopeStatuses} state={envelopeStatus(status)} stored={status} />
}
