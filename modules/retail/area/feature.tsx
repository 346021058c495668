/*
 * Registers the retail area: its entry in the navigation, with the permission it is tied to, and a
 * table-to-lists map under `live`. Each entry there names a database table and the lists that
 * depend on it.
 */
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

/**
 * The relation runs both ways. One table can touch several lists, as epos_orders does with orders,
 * customer orders, tills and figures, and one list can hang on several tables: 'epos-tills' is
 * named by orders, till shifts, till movements and overrides. A list that starts to draw on
 * another table needs its name in that table's entry as well.
 */
export default feature({
  areas: [{ href: '/retail', label: text('nav:retail', 'Retail'), permission: 'retail' }],
  live: [
    { table: 'epos_venues', lists: ['epos-venues'] },
    { table: 'epos_menu_items', lists: ['epos-menu', 'epos-inventory'] },
    { table: 'epos_inventory_logs', lists: ['epos-inventory-logs'] },
    { table: 'epos_suppliers', lists: ['epos-suppliers'] },
    { table: 'epos_purchase_orders', lists: ['epos-purchase-orders'] },
    { table: 'epos_rental_items', lists: ['epos-rental-items'] },
    { table: 'epos_rental_bookings', lists: ['epos-rental-bookings'] },
    { table: 'epos_store_settings', lists: ['epos-store-settings'] },
    { table: 'epos_reservations', lists: ['epos_reservations'] },
    { table: 'epos_queue_entries', lists: ['epos-queue'] },
    { table: 'epos_menu_categories', lists: ['epos-menu'] },
    { table: 'epos_orders', lists: ['epos-orders', 'epos-customer-orders', 'epos-tills', 'epos-figures'] },
    { table: 'epos_tables', lists: ['epos-tables'] },
    { table: 'epos_areas', lists: ['epos-tables', 'epos-areas'] },
    { table: 'epos_floor_alerts', lists: ['epos-floor-alerts'] },
    { table: 'epos_customers', lists: ['epos-customers'] },
    { table: 'epos_loyalty_transactions', lists: ['epos-points'] },
    { table: 'epos_earning_rules', lists: ['epos-earning-rules'] },
    { table: 'epos_staff', lists: ['epos-staff', 'epos-staff-names'] },
    { table: 'epos_staff_roles', lists: ['epos-staff-roles'] },
    { table: 'epos_shifts', lists: ['epos-shifts'] },
    { table: 'epos_till_shifts', lists: ['epos-tills'] },
    { table: 'epos_till_movements', lists: ['epos-tills'] },
    { table: 'epos_overrides', lists: ['epos-tills', 'epos-figures'] },
  ],
})
