import { expect, it } from 'vitest'
import { shopWords } from '~/packages/core/storefront/shopWords'
import type { SiteVisit } from './findSite'
import { orderPage } from './shopPages'

it.each([
  [{ status: 'paid' }, 'Thank you for your order'],
  [{ status: 'sent' }, 'Your order is on its way'],
  [{ status: 'sent', paid_back_on: '2027-01-02' }, 'Part of your order is cancelled'],
  [{ status: 'cancelled' }, 'You get $40.00 back'],
])('tells buyers who open %j again what became of it', (order, words) => {
  const visit = { say: shopWords('en'), site: { language: 'en' } } as SiteVisit
  const shown = { id: 'a', order_number: 'WEB-1', total_cents: 4000, currency: 'USD', ...order }
  expect(orderPage(visit, shown).markup).toContain(words)
})
