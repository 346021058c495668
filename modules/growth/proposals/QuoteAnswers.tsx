import { useQuery } from '@tanstack/react-query'
import { proposalAddress } from '~/modules/growth/services/proposals'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PartProps } from '~/shared/nav/feature'
import { TextLink } from '~/shared/ui/TextLink'
import { SideCard } from '~/shared/records/SideCard'
import { ProposalEvents } from './ProposalEvents'
import { offersOfQuoteQuery, proposalEventsQuery } from './proposalsData'

/** Beside a quote: what its customer did with it, and what they signed. */
export function QuoteAnswers({ recordId }: PartProps) {
  const { t } = useTranslation('proposals')
  const { data: offers = [] } = useQuery(offersOfQuoteQuery(recordId))
  if (offers.length === 0) return null
  return (
    <SideCard title={t('history', 'What happened')}>
      {offers.map(({ id }) => (
        <Answers key={id} offerId={id} />
      ))}
    </SideCard>
  )
}

function Answers({ offerId }: { offerId: string }) {
  const { t } = useTranslation('proposals')
  return (
    <div className="mt-3 grid gap-3">
      <ProposalEvents query={useQuery(proposalEventsQuery(offerId))} />
      <TextLink size="sm" to={proposalAddress(offerId)}>
        {t('seen', 'As the customer sees it')}
      </TextLink>
    </div>
  )
}
