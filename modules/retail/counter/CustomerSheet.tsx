/*
 * Looks up customers by name for a sale and hands the picked one to `onChoose`. The query runs on
 * `typed`, while the list and the add button go by the text that the field holds. A found entry
 * whose source is 'epos' is chosen at once; another one goes through the `add` mutation first, as
 * does a name that is new. Both ways end in `onChoose`, and the sheet doesn't close itself after
 * that, so closing is up to whoever renders it.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { UserPlus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useOnline } from '~/packages/core/offline/useOnline'
import { TouchButton } from '~/modules/retail/services/TouchButton'
import type { Venue } from '~/modules/retail/services/venue'
import { reasonOf } from '~/shared/notices/reasonOf'
import { useSettledText } from '~/shared/records/useSettledText'
import { Avatar } from '~/shared/ui/Avatar'
import { SearchField } from '~/shared/ui/SearchField'
import { Sheet } from '~/shared/ui/Sheet'
import { showToast } from '~/shared/ui/showToast'
import { addTerminalCustomer, terminalCustomersQuery, type TerminalCustomer } from './customersData'
import type { Customer } from '~/modules/retail/services/sale/sale'

type Props = {
  venue: Venue
  /**
   * Decides here whether the footer offers to sell without a customer. That button calls
   * `onChoose` with null, which is how a choice is undone.
   */
  chosen: Customer | null
  onChoose: (customer: Customer | null) => void
  onClose: () => void
}

/** Finds whoever buys, or adds them by the typed name. */
export function CustomerSheet({ venue, chosen, onChoose, onClose }: Props) {
  const { t } = useTranslation('retail')
  const isOnline = useOnline()
  const [typed, setTyped] = useState('')
  const field = useSettledText(typed, setTyped)
  // Until there is data, `found` is an empty list, so the markup can map over it without a check.
  const { data: found = [], isFetching } = useQuery(terminalCustomersQuery(venue, typed))
  // Made once when the sheet opens and kept between renders. A failed attempt leaves it as it is,
  // so trying again sends the same id.
  const [id, setId] = useState(() => crypto.randomUUID())
  const add = useMutation({
    mutationFn: ({ name, contactId }: { name: string; contactId?: string }) =>
      addTerminalCustomer(id, venue, name, contactId),
    meta: { tellsFailure: true },
    // The id is used up now. Without a new one, a second customer added from the same open sheet
    // would be sent under the id of the first.
    onSuccess: (customer) => {
      setId(crypto.randomUUID())
      onChoose(customer)
    },
    onError: (error) =>
      showToast({
        kind: 'error',
        title: t('terminal.addCustomerFailed', 'Failed to add customer'),
        text: reasonOf(error),
      }),
  })
  // `source` is taken off before the customer is handed on, as it serves only to tell the two
  // kinds apart. An entry of another source is added by its name, with its own id passed as
  // `contactId`.
  const choose = ({ source, ...customer }: TerminalCustomer) =>
    source === 'epos' ? onChoose(customer) : add.mutate({ name: customer.name, contactId: customer.id })
  // Spaces alone count as no name: both the list and the add button stay hidden then, even if the
  // query still holds results.
  const name = field.value.trim()
  return (
    <Sheet
      title={t('customer', 'Customer')}
      onClose={onClose}
      footer={
        chosen && (
          <TouchButton onClick={() => onChoose(null)}>{t('withoutCustomer', 'Sell without a customer')}</TouchButton>
        )
      }
    >
      <div className="grid gap-3 p-4">
        <div className="[&_input]:touch-input">
          <SearchField
            label={t('findCustomer', 'Name of the customer')}
            {...field}
            // Nothing else is there to do.
            // oxlint-disable-next-line jsx-a11y/no-autofocus
            autoFocus
            disabled={!isOnline}
          />
        </div>
        {!isOnline && (
          <p className="text-sm text-amber-text">
            {t('customerOffline', 'Customers and their points need a connection')}
          </p>
        )}
        <ul className="divide-y">
          {name &&
            found.map((customer) => (
              <li key={customer.id}>
                <button
                  type="button"
                  onClick={() => choose(customer)}
                  disabled={add.isPending}
                  className="touch-active flex min-h-14 w-full items-center gap-3 text-start"
                >
                  <Avatar name={customer.name} size={36} />
                  <span className="min-w-0 flex-1">
                    <span className="block truncate text-base font-medium">{customer.name}</span>
                    <span className="block truncate-name text-sm text-muted-foreground">{customer.email}</span>
                  </span>
                  <span className="tnum text-sm text-muted-foreground">
                    {customer.source === 'epos'
                      ? t('points', '{{count}} points', {
                          count: customer.loyalty_points,
                          defaultValue_one: '{{count}} point',
                        })
                      : t('contact', 'Contact')}
                  </span>
                </button>
              </li>
            ))}
        </ul>
        {name && (
          <TouchButton
            icon={UserPlus}
            loading={add.isPending}
            disabled={!isOnline || isFetching}
            onClick={() => add.mutate({ name })}
          >
            <span className="truncate">{t('addNamed', 'Add {{name}}', { name })}</span>
          </TouchButton>
        )}
      </div>
    </Sheet>
  )
}
