import { useQuery } from '@tanstack/react-query'
import { FileSignature } from 'lucide-react'
import { Link, useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { writeMoney } from '~/shared/ui/money'
import { QueryView } from '~/shared/ui/QueryView'
import { OfferBadge } from './OfferBadge'
import { OfferMenu } from './OfferMenu'
import { candidateAddress, candidateName, offerAddress } from './recruitment'
import { offersQuery } from './recruitmentData'

/** What was offered to whom, and what became of it. */
export function Offers() {
  const { t, i18n } = useTranslation('recruitment')
  const navigate = useNavigate()
  return (
    <QueryView
      query={useQuery(offersQuery(useWorkspaceId()))}
      errorTitle={t('offers.failed', 'The offers could not be loaded')}
      empty={
        <EmptyState
          icon={FileSignature}
          title={t('offers.empty', 'No offers yet')}
          text={t('offers.use', 'Write a letter from the figures of the ad, and send it for signature or by mail')}
          actions={
            <Button variant="primary" onClick={() => void navigate(offerAddress())}>
              {t('offer.write', 'Write an offer')}
            </Button>
          }
        />
      }
    >
      {(offers) => (
        <ul className="divide-y border-b">
          {offers.map(({ candidate, job, ...offer }) => {
            const { id, salary, salary_currency, sent_at, created_at } = offer
            return (
              <li key={id} className="relative flex items-center gap-4 px-4 py-3 text-sm hover:bg-hover md:px-6">
                <div className="min-w-0 flex-1">
                  <Link
                    to={candidateAddress(candidate.id)}
                    className="ring-inset-focus block truncate font-medium after:absolute after:inset-0"
                  >
                    {candidateName(candidate)}
                  </Link>
                  <p className="mt-0.5 truncate text-xs text-muted-foreground">{job?.title}</p>
                </div>
                <span className="tnum text-muted-foreground max-md:hidden">
                  <Day value={sent_at ?? created_at} />
                </span>
                <span className="tnum font-medium">
                  {salary > 0 ? writeMoney(salary, salary_currency, i18n.language) : '—'}
                </span>
                <span className="flex w-24 justify-end">
                  <OfferBadge offer={offer} />
                </span>
                <span className="relative">
                  <OfferMenu offer={offer} name={candidateName(candidate)} job={job?.title ?? ''} />
                </span>
              </li>
            )
          })}
        </ul>
      )}
    </QueryView>
  )
}
