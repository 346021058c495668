import type { VenueTable } from '~/modules/retail/services/tablesData'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { printCodes } from './printCodes'
import { orderAddress } from './storeAddresses'

/** In the order in which people count: 2 before 10. */
const byNumber = (one: VenueTable, other: VenueTable) =>
  one.table_number.localeCompare(other.table_number, undefined, { numeric: true })

/** Prints the code of each table, which leads to the menu with the table chosen. */
export function usePrintTables(venue: Venue) {
  const { t } = useTranslation('ordering')
  return (tables: VenueTable[]) =>
    printCodes(
      venue.name,
      tables.toSorted(byNumber).map(({ name, table_number }) => ({
        title: name,
        text: t('codes.scan', 'Scan to see the menu and order'),
        address: orderAddress(venue, table_number),
      })),
    )
}
