import type { Sql } from '~/backend/server/database/database'
import { letterTo, letterToVisitor } from '~/backend/server/mail/letterTo'
import type { Letter } from '~/packages/core/languages/letterIn'
import { sendToCustomer } from '~/backend/server/mail/sendToCustomer'
import { sendMessage, type Message } from '~/backend/server/outbox/sendMessage'
import { isEmail } from '~/packages/core/people/isEmail'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'

export type SellingShop = {
  id: string
  workspace_id: string
  name: string
  currency: string
  fulfillment_config: Json
  created_by: string | null
  workspace: string
  country: string
  /** The address of whoever made it, or of an owner of the workspace. */
  seller: string | null
}

/** Whom a shop tells of its orders, beside those who find them in the application. */
export function notifiedBy({ fulfillment_config }: Pick<SellingShop, 'fulfillment_config'>): string[] {
  const { notification_emails: emails } = jsonObject(fulfillment_config)
  return Array.isArray(emails) ? emails.map(jsonText).filter(isEmail).slice(0, 20) : []
}

/** Where the company is that sells. */
export const countryOfShop = `
  coalesce((select e.country from equity_entities e where e.workspace_id = s.workspace_id and e.is_primary),
    (select settings #>> '{company_details,country}' from workspaces where id = s.workspace_id), '')`

export const findShop = `
  select s.id, s.workspace_id, s.name, s.currency, s.fulfillment_config, s.created_by, w.name as workspace, ${countryOfShop} as country,
    (select p.email from memberships m join profiles p on p.user_id = m.user_id
      where m.workspace_id = s.workspace_id and is_live(m) and (m.user_id = s.created_by or m.role = 'owner')
      order by m.user_id is distinct from s.created_by, m.created_at limit 1) as seller
  from sales_portals s join workspaces w on w.id = s.workspace_id where s.id = $1`

export const inOneLine = (text: string) => text.replaceAll(/\s+/g, ' ').trim()

type News = {
  customer: string
  /** What the customer reads. Nothing in it was typed by a visitor: anybody can write the address of another person. */
  receipt: (letter: Letter) => Pick<Message, 'subject' | 'text'>
  /** What their browser says of their language. */
  spoken: string | null
  /** What the people of the shop read. */
  news: (letter: Letter) => Pick<Message, 'subject' | 'text' | 'attachments' | 'link'>
  /** Nothing else brings the order on its way: where the shop names nobody, its seller gets the news. */
  isNeeded?: boolean
}

/** Confirms an order to its customer, and tells the addresses that the shop names. */
export async function mailOrder(sql: Sql, shop: SellingShop, about: News): Promise<void> {
  const { customer, receipt, spoken, news, isNeeded = false } = about
  const letter = await letterToVisitor(sql, shop.workspace_id, customer, spoken)
  const written = { ...receipt(letter), writer: shop.created_by }
  await sendToCustomer(sql, shop.workspace_id, customer, written, ['sales', 'support'])
  const named = notifiedBy(shop)
  for (const to of named.length === 0 && isNeeded && shop.seller ? [shop.seller] : named) {
    // oxlint-disable-next-line no-await-in-loop -- one after the other: they share a transaction
    const own = await letterTo(sql, shop.workspace_id, to, { sender: shop.created_by })
    // oxlint-disable-next-line no-await-in-loop
    await sendMessage(sql, {
      kind: 'mail',
      to,
      workspace_id: shop.workspace_id,
      // Whoever answers writes to the buyer.
      headers: { to, 'reply-to': customer },
      ...news(own),
    })
  }
}
