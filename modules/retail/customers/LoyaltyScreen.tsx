import { holdsWords } from '~/shared/ui/optionSearch'
import { useQuery } from '@tanstack/react-query'
import { Heart } from 'lucide-react'
import { useState } from 'react'
import { Link, useSearchParams } from 'react-router'
import { VenuePage } from '~/modules/retail/services/VenuePage'
import { useStaffRights } from '~/modules/retail/services/useStaffRights'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Avatar } from '~/shared/ui/Avatar'
import { DataTable } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Moment } from '~/shared/ui/Moment'
import { writeMoney } from '~/shared/ui/money'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { Tabs } from '~/shared/ui/Tabs'
import { CustomerPanel } from './CustomerPanel'
import { EarningRules } from './EarningRules'
import { loyaltyCustomersQuery, type LoyaltyCustomer } from './loyaltyData'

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

const addressOf = ({ id }: LoyaltyCustomer) => `/retail/loyalty?customer=${id}`

function Customers({ venue }: { venue: Venue }) {
  const { may } = useStaffRights(venue)
  const { t, i18n } = useTranslation('retail')
  const [params, setParams] = useSearchParams()
  const [search, setSearch] = useState('')
  const query = useQuery(loyaltyCustomersQuery(venue.workspace_id, venue.id))
  const opened = query.data?.find(({ id }) => id === params.get('customer'))
  const nameOf = ({ name }: LoyaltyCustomer) => name ?? t('loyalty.nameless', 'Without a name')
  const points = ({ loyalty_points }: LoyaltyCustomer) => (loyalty_points ?? 0).toLocaleString(i18n.language)
  return (
    <>
      <QueryView
        query={query}
        errorTitle={t('loyalty.failed', 'The customers could not be loaded')}
        empty={
          <EmptyState
            icon={Heart}
            title={t('loyalty.empty', 'No customers yet')}
            text={t('loyalty.emptyText', 'Add them at the counter while they pay. From then on they collect points')}
          />
        }
      >
        {(customers) => (
          <>
            <div className="flex h-11 shrink-0 items-center px-4 md:px-6">
              <div className="w-60">
                <SearchField
                  label={t('loyalty.search', 'Search customers')}
                  value={search}
                  onChange={setSearch}
                  size="sm"
                />
              </div>
            </div>
            <DataTable
              label={t('loyalty.customers', 'Customers')}
              rows={customers.filter(({ name, email }) => holdsWords(`${name} ${email}`, search))}
              openId={opened?.id}
              nameOf={nameOf}
              listRow={(customer) => ({
                href: addressOf(customer),
                mark: <Avatar name={nameOf(customer)} size={36} />,
                title: nameOf(customer),
                end: points(customer),
                detail: customer.email,
              })}
              columns={[
                {
                  id: 'name',
                  label: t('menu.name', 'Name'),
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
                  label: t('loyalty.email', 'Email'),
                  width: 200,
                  grow: 2,
                  cell: ({ email }) => email ?? '—',
                },
                {
                  id: 'last',
                  label: t('loyalty.last', 'Last visit'),
                  width: 110,
                  cell: ({ last_visit_at }) => (last_visit_at ? <Moment value={last_visit_at} /> : '—'),
                },
                {
                  id: 'visits',
                  label: t('loyalty.visits', 'Visits'),
                  width: 80,
                  isEnd: true,
                  cell: ({ visit_count }) => (visit_count ?? 0).toLocaleString(i18n.language),
                },
                {
                  id: 'spent',
                  label: t('loyalty.spent', 'Spent'),
                  width: 100,
                  isEnd: true,
                  cell: ({ total_spend }) => writeMoney(total_spend ?? 0, venue.currency, i18n.language),
                },
                {
                  id: 'points',
                  label: t('loyalty.points', 'Points'),
                  width: 90,
                  isEnd: true,
                  stays: true,
                  cell: (customer) => <span className="font-medium">{points(customer)}</span>,
                },
              ]}
            />
          </>
        )}
      </QueryView>
      {opened && (
        <CustomerPanel
          key={opened.id}
          venue={venue}
          customer={opened}
          mayGive={may('comp')}
          onClose={() => setParams({}, { replace: true })}
        />
      )}
    </>
  )
}
