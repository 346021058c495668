import { useQuery } from '@tanstack/react-query'
import { FileSignature } from 'lucide-react'
import { Link, useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { monthlyPay } from '~/shared/people/employee'
import { Button } from '~/shared/ui/Button'
import { DataTable } from '~/shared/ui/DataTable'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { OfferBadge } from './OfferBadge'
import { OfferMenu } from './OfferMenu'
import { candidateAddress, candidateName, offerAddress } from './recruitment'
import { offersQuery, type ListedOffer } from './recruitmentData'
import { usePay } from './usePay'

/** What was offered to whom, and what became of it. */
export function Offers() {
  const { t } = useTranslation('recruitment')
  const navigate = useNavigate()
  return (
    <QueryView
      query={useQuery(offersQuery(useWorkspaceId()))}
      errorTitle={t('offers.failed', 'The offers could not be loaded')}
      empty={
        <EmptyState
          icon={FileSignature}
          title={t('offers.empty', 'No offers yet')}
          text={t('offers.use', 'Write a letter from the figures of the ad, and send it for signature or by email')}
          actions={
            <Button variant="primary" onClick={() => void navigate(offerAddress())}>
              {t('offer.write', 'Write an offer')}
            </Button>
          }
        />
      }
    >
      {(offers) => <OfferTable offers={offers} />}
    </QueryView>
  )
}

function OfferTable({ offers }: { offers: ListedOffer[] }) {
  const { t } = useTranslation('recruitment')
  const payOf = usePay()
  const nameOf = ({ candidate }: ListedOffer) => candidateName(candidate)
  const pay = (offer: ListedOffer) => offer.salary > 0 && <bdi>{payOf(offer, offer.salary)}</bdi>
  const menu = (offer: ListedOffer) => <OfferMenu offer={offer} name={nameOf(offer)} job={offer.job?.title ?? ''} />
  return (
    <DataTable
      label={t('offers.title', 'Offers')}
      rows={offers}
      nameOf={nameOf}
      columns={[
        {
          id: 'name',
          label: t('candidate.title', 'Candidate'),
          width: 180,
          sortBy: nameOf,
          cell: (offer) => (
            <Link to={candidateAddress(offer.candidate.id)} className="ring-inset-focus font-medium">
              {nameOf(offer)}
            </Link>
          ),
        },
        {
          id: 'job',
          label: t('offer.job', 'Job ad'),
          width: 180,
          sortBy: ({ job }) => job?.title,
          cell: ({ job }) => job?.title,
        },
        {
          id: 'status',
          label: t('common:column.status', 'Status'),
          width: 110,
          stays: true,
          sortBy: ({ status }) => status,
          cell: (offer) => <OfferBadge offer={offer} />,
        },
        ...(offers.some(({ decline_reason }) => decline_reason)
          ? [
              {
                id: 'reason',
                label: t('candidate.reason', 'Reason'),
                width: 180,
                cell: ({ decline_reason }: ListedOffer) => decline_reason,
              },
            ]
          : []),
        {
          id: 'sent',
          label: t('offer.sentOn', 'Sent'),
          width: 118,
          sortBy: ({ sent_at }) => sent_at,
          cell: ({ sent_at }) => sent_at && <Day value={sent_at} />,
        },
        {
          id: 'until',
          label: t('offer.deadline', 'Valid until'),
          width: 118,
          sortBy: ({ expires_at }) => expires_at,
          cell: ({ expires_at }) => expires_at && <Day value={expires_at} />,
        },
        {
          id: 'pay',
          label: t('pay', 'Pay'),
          width: 140,
          isEnd: true,
          stays: true,
          sortBy: ({ salary, salary_frequency }) => monthlyPay(salary, salary_frequency),
          cell: pay,
        },
        { id: 'menu', label: '', width: 56, grow: 0, stays: true, isEnd: true, cell: menu },
      ]}
      listRow={(offer) => ({
        href: candidateAddress(offer.candidate.id),
        title: nameOf(offer),
        end: pay(offer),
        detail: [offer.job?.title, offer.decline_reason].filter(Boolean).join(' · '),
        badge: <OfferBadge offer={offer} />,
        menu: menu(offer),
      })}
    />
  )
}
