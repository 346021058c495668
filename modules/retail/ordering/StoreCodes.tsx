/*
 * Gathers what a venue can hand out to reach its store: cards for the public pages, the snippet
 * for a website, and the codes for its tables. The cards come from a list in which some pages
 * depend on a store setting. Table codes are printed from the queried tables, and a manager can
 * make more tables in a small form. Printing by a manager and making tables both lead to
 * takeOrders.
 */
import { plainDigits } from '~/packages/core/languages/plainDigits'
import { useQuery } from '@tanstack/react-query'
import { Plus, Printer } from 'lucide-react'
import { useState } from 'react'
import { CodeCard } from '~/modules/retail/services/store/CodeCard'
import {
  boardAddress,
  bookingAddress,
  orderAddress,
  queueAddress,
} from '~/modules/retail/services/store/storeAddresses'
import type { Store } from '~/modules/retail/services/store/storeData'
import { usePrintTables } from '~/modules/retail/services/store/usePrintTables'
import { useQrTables } from '~/modules/retail/services/store/useQrTables'
import { useTakeTableOrders } from '~/modules/retail/services/store/useTakeTableOrders'
import { tablesQuery } from '~/modules/retail/services/tablesData'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { TextField } from '~/shared/ui/TextField'
import { StoreEmbedCode } from './StoreEmbedCode'

/** The addresses of the store's pages, and a code for each table. */
export function StoreCodes({ venue, store, isManager }: { venue: Venue; store: Store; isManager: boolean }) {
  const { t } = useTranslation('ordering')
  // Until the query has data this is an empty list, so the print button stays hidden and the text
  // counts 0 tables.
  const { data: tables = [] } = useQuery(tablesQuery(venue.workspace_id, venue.id))
  const print = usePrintTables(venue)
  const create = useQrTables(venue)
  const takeOrders = useTakeTableOrders(venue, store)
  // Kept as text for the field, with at most three digits: typing 12a45 leaves 124. plainDigits
  // has to run before the replace in onChange, because \D strips everything except 0 to 9, digits
  // of other scripts included.
  const [count, setCount] = useState('')
  const { settings } = store
  // Each entry holds title, text, address and whether to show it, read by position further down.
  // Comparing with !== false makes a setting that was never stored count as on; only an explicit
  // false hides the card. The address is also the React key, so no two shown cards may share one.
  const cards = [
    [
      t('codes.store', 'Online ordering'),
      t('codes.storeText', 'For your website, the window and the counter'),
      orderAddress(venue),
      true,
    ],
    [
      t('codes.booking', 'Book a table'),
      t('codes.bookingText', 'Guests choose a free time'),
      bookingAddress(venue),
      settings.takes_bookings !== false,
    ],
    [
      t('codes.queue', 'Queue'),
      t('codes.queueText', 'For the door'),
      queueAddress(venue),
      settings.takes_queue !== false,
    ],
    [
      t('codes.board', 'Screen in the venue'),
      t('codes.boardText', 'Shows which numbers are ready'),
      boardAddress(venue),
      true,
    ],
  ] as const
  return (
    <>
      <div className="grid gap-3 lg:grid-cols-2">
        {cards
          .filter(([, , , isOn]) => isOn)
          .map(([title, text, address]) => (
            <CodeCard key={address} {...{ title, text, address }} venue={venue.name} />
          ))}
      </div>
      <StoreEmbedCode venue={venue} />
      <section className="mt-8">
        <h2 className="heading text-lg">{t('codes.tables', 'Codes for the tables')}</h2>
        <p className="mt-1 text-sm text-muted-foreground">
          {t('codes.tablesText', '{{count}} tables. Each code leads to the menu with its table chosen.', {
            count: tables.length,
            defaultValue_one: '{{count}} table. Its code leads to the menu with the table chosen.',
          })}
        </p>
        <div className="mt-4 flex flex-wrap items-end gap-2">
          {tables.length > 0 && (
            <Button
              icon={Printer}
              loading={false}
              onClick={() => {
                // Not awaited, so printing starts without waiting for it. Others can print as
                // well, but only a manager's press changes how the store takes orders.
                if (isManager) takeOrders()
                return print(tables)
              }}
            >
              {t('codes.printAll', 'Print all codes')}
            </Button>
          )}
          {isManager && (
            <form
              noValidate
              className="flex items-end gap-2"
              onSubmit={(event) => {
                // Without this the browser would submit the form itself and load the page anew.
                event.preventDefault()
                // The count goes over as the typed text, an empty field included; reading it as a
                // number is left to the mutation.
                create.mutate(count, {
                  onSuccess: (made) => {
                    // Cleared only on success, so a failed attempt keeps the number for another
                    // try.
                    setCount('')
                    // A success may still bring undefined; the field is then cleared, but
                    // takeOrders is not called.
                    if (made !== undefined) takeOrders()
                  },
                })
              }}
            >
              <div className="w-40">
                <TextField
                  hideLabel
                  label={t('storefront.wizard.tableCount', 'How many more?')}
                  placeholder={t('storefront.wizard.tableCount', 'How many more?')}
                  inputMode="numeric"
                  value={count}
                  onChange={(typed) => setCount(plainDigits(typed).replace(/\D/g, '').slice(0, 3))}
                />
              </div>
              <Button type="submit" variant="ghost" icon={Plus} loading={create.isPending}>
                {t('storefront.wizard.makeTables', 'Make tables')}
              </Button>
            </form>
          )}
        </div>
      </section>
    </>
  )
}
