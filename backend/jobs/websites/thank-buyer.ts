import { colon } from '~/packages/core/languages/colon'
import * as v from 'valibot'
import type { StorefrontOrder } from '~/backend/functions/websites/sites/orders'
import { job } from '~/backend/server/jobs/job'
import { sendToCustomer } from '~/backend/server/mail/sendToCustomer'
import { postalAddressOf } from '~/packages/core/marketing/campaignMail'
import { shopWords } from '~/packages/core/storefront/shopWords'
import { centsOf, taxesIn } from '~/packages/core/storefront/taxesIn'
import { writeCents } from '~/packages/core/storefront/storefrontProduct'

type Bought = Pick<StorefrontOrder, 'workspace_id' | 'order_number' | 'customer_email' | 'items' | 'currency'> & {
  address: string | null
  language: string
  company: string
  details: { [field: string]: unknown } | null
}

const bought = `
  select o.workspace_id, order_number, customer_email, case $2 when 'part' then internal.unsent_items(o.id) else items end as items, o.currency, o.address, c.name as company,
    c.settings -> 'company_details' as details,
    coalesce(o.language, (select w.settings ->> 'language' from websites w where w.storefront_id = o.storefront_id limit 1), 'en') as language
  from storefront_orders o join workspaces c on c.id = o.workspace_id where o.id = $1`

const step = v.optional(v.picklist(['thanks', 'sent', 'cancelled', 'part']), 'thanks')

/** Tells the buyer in a website's shop what they have paid for, and whom; later that it was sent, or what of it is cancelled and paid back. */
export default job(v.object({ id: v.string(), about: step }), async ({ id, about }, { finish }) =>
  finish(async (sql) => {
    const [order] = await sql.query<Bought>(bought, [id, about])
    if (!order) return
    const { language, currency, company, details, customer_email: to } = order
    const say = shopWords(language)
    const total = centsOf(order.items)
    const isBack = about === 'cancelled' || about === 'part'
    const money = (cents: number) => writeCents(cents, currency, language)
    const goods = order.items.map(
      ({ name, quantity, price_cents }) => `${quantity} × ${name}${colon(language)}${money(price_cents * quantity)}`,
    )
    const taxes = taxesIn(order.items, currency).map(
      ({ rate, cents }) => `${say('taxIn', { rate })}${colon(language)}${money(cents)}`,
    )
    const ownAddress = typeof details?.email === 'string' ? details.email.trim() : ''
    const letter = {
      subject: `${say(about)}${colon(language)}${order.order_number}`,
      text: [
        say('number', { number: order.order_number ?? '' }),
        isBack && total > 0 && say('moneyBack', { sum: money(total) }),
        [...goods, `${say('total')}${colon(language)}${money(total)}`, ...taxes].join('\n'),
        !isBack && order.address && `${say('address')}${colon(language).trimEnd()}\n${order.address}`,
        [postalAddressOf(details, company, language), ownAddress].filter(Boolean).join('\n'),
      ]
        .filter(Boolean)
        .join('\n\n'),
    }
    // Whoever answers, such as about something broken, reaches those who help customers.
    await sendToCustomer(sql, order.workspace_id, to, letter, ['support', 'sales'])
  }),
)
