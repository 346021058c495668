import { useTranslation } from '~/packages/core/languages/useTranslation'
import { writeExactly } from '~/shared/ui/money'

/** To the coin, as the customer reads it. */
export function ProposalAmount({ proposal }: { proposal: { total: number | null; currency: string | null } }) {
  const { i18n } = useTranslation()
  return (
    <bdi className="tnum font-medium">
      {writeExactly(proposal.total ?? 0, proposal.currency ?? 'USD', i18n.language)}
    </bdi>
  )
}
