import { useQuery } from '@tanstack/react-query'
import { KeyRound } from 'lucide-react'
import { Link, useSearchParams } from 'react-router'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { DataTable, type TableColumn } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { writeExactly } from '~/shared/ui/money'
import { QueryView } from '~/shared/ui/QueryView'
import { RentalItemSheet } from './RentalItemSheet'
import { rentalsAddress } from './rentals'
import { rentalItemsQuery, type RentalItem } from './rentalsData'

type Props = { venue: Venue; mayEdit: boolean; onNew: () => void }

const addressOf = ({ id }: RentalItem) => `${rentalsAddress}?tab=items&item=${id}`

/** What can be hired. */
export function RentalItems({ venue, mayEdit, onNew }: Props) {
  const { t, i18n } = useTranslation('shop')
  const [params, setParams] = useSearchParams()
  const query = useQuery(rentalItemsQuery(venue))
  const opened = query.data?.find(({ id }) => id === params.get('item'))
  const money = (sum: number | null) => (sum === null ? '—' : writeExactly(sum, venue.currency, i18n.language))
  const columns: TableColumn<RentalItem>[] = [
    {
      id: 'name',
      label: t('name', 'Name'),
      width: 220,
      grow: 2,
      stays: true,
      cell: (item) => (
        <Link to={addressOf(item)} className="truncate font-medium">
          {item.name}
        </Link>
      ),
    },
    { id: 'category', label: t('rentals.category', 'Category'), width: 140, cell: ({ category }) => category ?? '—' },
    {
      id: 'count',
      label: t('rentals.quantity', 'How many'),
      width: 100,
      isEnd: true,
      cell: ({ quantity_available }) => quantity_available.toLocaleString(i18n.language),
    },
    {
      id: 'deposit',
      label: t('rentals.deposit', 'Deposit'),
      width: 110,
      isEnd: true,
      cell: ({ deposit_amount }) => money(deposit_amount),
    },
    {
      id: 'rate',
      label: t('rentals.rate', 'A day'),
      width: 110,
      isEnd: true,
      stays: true,
      cell: ({ price_per_day }) => <span className="font-medium">{money(price_per_day)}</span>,
    },
  ]
  return (
    <QueryView
      query={query}
      errorTitle={t('rentals.itemsFailed', 'The items could not be loaded')}
      empty={
        <EmptyState
          icon={KeyRound}
          title={t('rentals.noItems', 'Nothing to rent out yet')}
          text={t('rentals.noItemsText', 'Add what people can take home for a while, with its price per day')}
          actions={
            mayEdit && (
              <Button variant="primary" onClick={onNew}>
                {t('rentals.newItem', 'New item')}
              </Button>
            )
          }
        />
      }
    >
      {(items) => (
        <>
          <DataTable
            label={t('items', 'Items')}
            rows={items}
            columns={columns}
            nameOf={({ name }) => name}
            openId={opened?.id}
            listRow={(item) => ({
              href: addressOf(item),
              title: item.name,
              end: money(item.price_per_day),
              detail: item.category,
            })}
          />
          {opened && (
            <RentalItemSheet
              key={opened.id}
              venue={venue}
              item={opened}
              mayEdit={mayEdit}
              onClose={() => setParams({ tab: 'items' }, { replace: true })}
            />
          )}
        </>
      )}
    </QueryView>
  )
}
