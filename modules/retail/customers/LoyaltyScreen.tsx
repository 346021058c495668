import { useQuery } from '@tanstack/react-query'
import { Heart } from 'lucide-react'
import { Link, useSearchParams } from 'react-router'
import { VenuePage } from '~/modules/retail/services/VenuePage'
import { useStaffRights } from '~/modules/retail/services/useStaffRights'
import type { Venue } from '~/modules/retail/services/venue'
import { text } from '~/packages/core/text'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ListBar } from '~/shared/records/ListBar'
import { RecordTable, type RecordColumn } from '~/shared/records/RecordTable'
import { useRecordList } from '~/shared/records/useRecordList'
import { Avatar } from '~/shared/ui/Avatar'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Moment } from '~/shared/ui/Moment'
import { writeMoney } from '~/shared/ui/money'
import { Tabs } from '~/shared/ui/Tabs'
import { CustomerPanel } from './CustomerPanel'
import { EarningRules } from './EarningRules'
import { loyaltyCustomerQuery, loyaltyList, loyaltyPageQuery, type LoyaltyCustomer } from './loyaltyData'

/** Who comes again, what they have bought, and what earns them points. */
export function LoyaltyScreen() {
  const { t } = useTranslation('retail')
  const [params, setParams] = useSearchParams()
  const tab = params.get('tab') === 'rules' ? 'rules' : 'customers'
  return (
    <VenuePage title={t('loyalty.title', 'Loyalty')} ground="sheet" scrolls={false}>
      {(venue) => (
        <>
          <Tabs
            isPageWide
            label={t('loyalty.title', 'Loyalty')}
            value={tab}
            onChange={(next) => setParams(next === 'rules' ? { tab: next } : {}, { replace: true })}
            tabs={[
              { value: 'customers', label: t('loyalty.customers', 'Customers') },
              { value: 'rules', label: t('loyalty.rules', 'What earns points') },
            ]}
          />
          {tab === 'rules' ? <EarningRules venue={venue} /> : <Customers key={venue.id} venue={venue} />}
        </>
      )}
    </VenuePage>
  )
}

const columnsOf = (
  nameOf: (customer: LoyaltyCustomer) => string,
  addressOf: (customer: LoyaltyCustomer) => string,
  { currency }: Venue,
  language: string,
): RecordColumn<LoyaltyCustomer>[] => [
  {
    id: 'name',
    label: text('retail:menu.name', 'Name'),
    sort: 'name',
    width: 200,
    grow: 2,
    cell: (customer) => (
      <Link to={addressOf(customer)} className="flex min-w-0 items-center gap-2.5 font-medium">
        <Avatar name={nameOf(customer)} size={24} />
        <span className="truncate">{nameOf(customer)}</span>
      </Link>
    ),
  },
  {
    id: 'email',
    label: text('retail:loyalty.email', 'Email'),
    width: 200,
    grow: 2,
    cell: ({ email }) => email ?? '—',
  },
  {
    id: 'last',
    label: text('retail:loyalty.last', 'Last visit'),
    sort: 'last_visit_at',
    width: 110,
    cell: ({ last_visit_at }) => (last_visit_at ? <Moment value={last_visit_at} /> : '—'),
  },
  {
    id: 'visits',
    label: text('retail:loyalty.visits', 'Visits'),
    sort: 'visit_count',
    width: 80,
    isEnd: true,
    cell: ({ visit_count }) => (visit_count ?? 0).toLocaleString(language),
  },
  {
    id: 'spent',
    label: text('retail:loyalty.spent', 'Spent'),
    sort: 'total_spend',
    width: 100,
    isEnd: true,
    cell: ({ total_spend }) => writeMoney(total_spend ?? 0, currency, language),
  },
  {
    id: 'points',
    label: text('retail:loyalty.points', 'Points'),
    sort: 'loyalty_points',
    width: 90,
    isEnd: true,
    stays: true,
    cell: ({ loyalty_points }) => <span className="font-medium">{(loyalty_points ?? 0).toLocaleString(language)}</span>,
  },
]

function Customers({ venue }: { venue: Venue }) {
  const { may } = useStaffRights(venue)
  const { t, i18n } = useTranslation('retail')
  const [params, setParams] = useSearchParams()
  const control = useRecordList(loyaltyList)
  const beside = (id?: string) => {
    const next = new URLSearchParams(params)
    if (id) next.set('customer', id)
    else next.delete('customer')
    return next
  }
  const addressOf = ({ id }: LoyaltyCustomer) => `/retail/loyalty?${beside(id)}`
  const openId = params.get('customer') ?? ''
  const { data: [opened] = [] } = useQuery({
    ...loyaltyCustomerQuery(venue.id, openId),
    enabled: openId !== '',
  })
  const nameOf = ({ name }: LoyaltyCustomer) => name ?? t('loyalty.nameless', 'Without a name')
  return (
    <>
      <ListBar control={control} searchLabel={t('loyalty.search', 'Search customers')} />
      <RecordTable
        control={control}
        query={useQuery(loyaltyPageQuery(venue.workspace_id, venue.id, control.state))}
        columns={columnsOf(nameOf, addressOf, venue, i18n.language)}
        label={t('loyalty.customers', 'Customers')}
        openId={opened?.id}
        nameOf={nameOf}
        listRow={(customer) => ({
          href: addressOf(customer),
          mark: <Avatar name={nameOf(customer)} size={36} />,
          title: nameOf(customer),
          end: (customer.loyalty_points ?? 0).toLocaleString(i18n.language),
          detail: customer.email,
        })}
        empty={
          <EmptyState
            icon={Heart}
            title={t('loyalty.empty', 'No customers yet')}
            text={t('loyalty.emptyText', 'Add them at the counter while they pay. From then on they collect points')}
          />
        }
        noMatch={t('loyalty.noMatch', 'Nobody matches')}
        failed={t('loyalty.failed', 'The customers could not be loaded')}
      />
      {opened && (
        <CustomerPanel
          key={opened.id}
          venue={venue}
          customer={opened}
          mayGive={may('comp')}
          onClose={() => setParams(beside(), { replace: true })}
        />
      )}
    </>
  )
}
