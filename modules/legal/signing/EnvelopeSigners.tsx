import { BellRing, Check, CircleX, Clock, Eye } from 'lucide-react'
import type { LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text, type Text } from '~/packages/core/text'
import { IconButton } from '~/shared/ui/IconButton'
import { toneClasses, type Tone } from '~/shared/ui/tones'
import type { WholeEnvelope } from './envelopesData'
import { CopiesTo, SignerLine, SigningSteps } from './recipients/SigningSteps'
import { useEnvelopes } from './useEnvelopes'
import { useSigningRights } from './useSigningRights'

const states: Record<string, { label: Text; icon: LucideIcon; tone: Tone }> = {
  notified: { label: text('esignature:signer.notified', 'Has the email'), icon: Clock, tone: 'blue' },
  viewed: { label: text('esignature:signer.viewed', 'Has opened it'), icon: Eye, tone: 'teal' },
  in_progress: { label: text('esignature:signer.inProgress', 'Is filling it in'), icon: Eye, tone: 'teal' },
  signed: { label: text('esignature:signer.signed', 'Signed'), icon: Check, tone: 'green' },
  declined: { label: text('esignature:signer.declined', 'Declined'), icon: CircleX, tone: 'red' },
}
const waits = { label: text('esignature:signer.waits', 'Not asked yet'), icon: Clock, tone: 'neutral' as const }

/** Who signs after whom, and how far each of them is. */
export function EnvelopeSigners({ envelope }: { envelope: WholeEnvelope }) {
  const { t } = useTranslation('esignature')
  const { remind } = useEnvelopes()
  const { canSend } = useSigningRights()
  const isProposal = envelope.metadata.source_type === 'proposal'
  const people = envelope.signers.map((signer) => ({
    ...signer,
    order: signer.order_index ?? 1,
    requireSmsVerification: signer.require_sms_verification,
  }))
  const copies = people.filter(({ recipient_type }) => recipient_type === 'cc')
  return (
    <section aria-label={t('signers', 'Signers')}>
      <h2 className="mb-3 text-sm font-semibold">{t('signers', 'Signers')}</h2>
      <SigningSteps signers={people.filter((signer) => !copies.includes(signer))}>
        {(signer) => {
          const { label, icon: Icon, tone } = states[signer.status] ?? waits
          const canRemind =
            canSend &&
            !isProposal &&
            envelope.status === 'sent' &&
            ['notified', 'viewed', 'in_progress'].includes(signer.status)
          return (
            <div className="flex items-start gap-2">
              <div className="min-w-0 flex-1">
                <SignerLine signer={signer} />
                <span className={`mt-0.5 flex items-center gap-1 text-xs ${toneClasses[tone].text}`}>
                  <Icon size={12} aria-hidden />
                  {t(label.key, label.english)}
                </span>
                {signer.decline_reason && (
                  <p className="mt-1 rounded-md bg-muted px-2.5 py-1.5 text-sm wrap-anywhere">
                    {signer.decline_reason}
                  </p>
                )}
              </div>
              {canRemind && (
                <IconButton
                  size="sm"
                  icon={BellRing}
                  label={t('remindNamed', 'Remind {{name}}', { name: signer.name })}
                  loading={remind.isPending && remind.variables.signer.id === signer.id}
                  onClick={() => remind.mutate({ envelope, signer })}
                />
              )}
            </div>
          )
        }}
      </SigningSteps>
      <CopiesTo people={copies} />
    </section>
  )
}
