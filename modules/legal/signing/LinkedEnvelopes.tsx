import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { envelopeAddress } from '~/modules/legal/services/signing/envelopes'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { SideCard } from '~/shared/records/SideCard'
import { RecordLink } from '~/shared/ui/RecordLink'
import { EnvelopeBadge } from './EnvelopeBadge'
import { envelopeList } from './envelopeList'
import { linkedEnvelopesQuery } from './envelopesData'
import { SignerFaces } from './SignerFaces'
import { useSigningRights } from './useSigningRights'

type Props = { recordId: string; column: 'contact_id' | 'deal_id' | 'proposal_id' }

/** What people sign for a deal or a proposal, and what a contact got, at the side of its page. */
function LinkedEnvelopes({ recordId, column }: Props) {
  const { t } = useTranslation('esignature')
  const navigate = useNavigate()
  const { canSend } = useSigningRights()
  const { data = [] } = useQuery(linkedEnvelopesQuery(useWorkspaceId(), column, recordId))
  const canAdd = canSend && column === 'deal_id'
  if (data.length === 0 && !canAdd) return null
  return (
    <SideCard
      title={t('forSignature', 'For signature')}
      count={data.length}
      add={
        canAdd
          ? {
              label: t('nav:newEnvelope', 'New Envelope'),
              onClick: () => void navigate(`${envelopeList.href}?new&deal=${recordId}`),
            }
          : undefined
      }
    >
      <ul>
        {data.map(({ id, name, status, signers }) => (
          <li key={id} className="py-1.5 text-sm">
            <div className="flex items-center gap-2">
              <span className="min-w-0 flex-1 truncate">
                <RecordLink name={name} href={envelopeAddress(id)} hasMark={false} />
              </span>
              <EnvelopeBadge status={status} />
            </div>
            <div className="mt-1.5">
              <SignerFaces signers={signers} />
            </div>
          </li>
        ))}
      </ul>
    </SideCard>
  )
}

export const ContactEnvelopes = ({ recordId = '' }: { recordId?: string }) => (
  <LinkedEnvelopes recordId={recordId} column="contact_id" />
)
export const DealEnvelopes = ({ recordId = '' }: { recordId?: string }) => (
  <LinkedEnvelopes recordId={recordId} column="deal_id" />
)
export const ProposalEnvelopes = ({ recordId = '' }: { recordId?: string }) => (
  <LinkedEnvelopes recordId={recordId} column="proposal_id" />
)
