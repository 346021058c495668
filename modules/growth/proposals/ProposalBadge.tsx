import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { StateBadge } from '~/shared/records/states'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { proposalStatus, proposalStatuses } from './proposals'
import { signingStatusQuery } from './proposalsData'

type Props = { proposal: { id: string; status: string | null } }

/** How a proposal stands. Where several people sign, how many have. */
export function ProposalBadge({ proposal: { id, status } }: Props) {
  const { t } = useTranslation('proposals')
  const { data: progress } = useQuery(signingStatusQuery(useWorkspaceId()))
  const signing = progress?.get(id)
  const state = proposalStatus(status)
  if (signing && signing.totalSigners > 0 && (state === 'sent' || state === 'opened')) {
    const { signedCount: signed, totalSigners: total } = signing
    return (
      <StatusBadge
        status={state}
        label={t('signedOf', '{{signed}} of {{total}} signed', { signed, total })}
        variant="amber"
      />
    )
  }
  return <StateBadge states={proposalStatuses} state={state} stored={status} />
}
