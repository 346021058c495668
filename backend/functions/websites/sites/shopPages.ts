import { colon } from '~/packages/core/languages/colon'
import { html, type Html } from '~/backend/server/pages/html'
import { type CartLine, writeCart } from '~/packages/core/storefront/cart'
import { withinSite } from '~/packages/core/storefront/productMarkup'
import { taxesIn, type BoughtItem } from '~/packages/core/storefront/taxesIn'
import { left, type ShownProduct, writeCents } from '~/packages/core/storefront/storefrontProduct'
import type { SiteVisit } from './findSite'

export type CartItem = CartLine & { product: ShownProduct }

/** Lines whose product is sold at this moment. */
export const itemsOf = (cart: CartLine[], products: ShownProduct[]): CartItem[] =>
  cart.flatMap((line) => {
    const product = products.find(({ slug }) => slug === line.slug)
    return product ? [{ ...line, product }] : []
  })

export const totalOf = (items: CartItem[]): number =>
  items.reduce((sum, { product, quantity }) => sum + product.price_cents * quantity, 0)

/** What was typed before something was wrong with it. */
export type Buyer = Partial<Record<'name' | 'email' | 'address' | 'note', string>>

const field = 'width:100%;display:block'
const quiet = 'font:inherit;border:0;background:none;color:inherit;text-decoration:underline;cursor:pointer'

/** Of the button that leads back to the goods with the quantities as they were typed. */
export const goOn = 'goOn'

/** Leads to the page of the site on which its goods stand. */
export const goodsPath = 'checkout/goods'

/** In the form of the order, so that nothing typed is lost, and what is paid is what was typed. */
export const countName = (slug: string) => `count.${slug}`

function line({ say, site: { language } }: SiteVisit, { product, slug, quantity }: CartItem): Html {
  const { name, price_cents, currency, primary_image_url: picture } = product
  const most = left(product)
  const problem = most === 0 ? say('gone', { name }) : quantity > most ? say('only', { count: most, name }) : ''
  return html`<div class="site-row" style="align-items:center;flex-wrap:wrap;row-gap:8px">
    <span style="flex:1 1 240px;display:flex;align-items:center;gap:24px">
      ${
        picture &&
        html`<img
          src="${picture}"
          alt=""
          width="64"
          height="64"
          style="object-fit:cover;border-radius:6px;flex:none"
        />`
      }
      <span><strong>${name}</strong><br />${writeCents(price_cents, currency, language)}</span>
    </span>
    <span style="display:flex;align-items:center;gap:8px">
      <input
        class="site-field"
        form="order"
        type="number"
        name="${countName(slug)}"
        min="0"
        max="99"
        value="${quantity}"
        aria-label="${say('quantity')}${colon(language)}${name}"
        style="width:84px;margin:0"
      />
      <button type="submit" form="order" formnovalidate name="change" value="1" style="${quiet};padding:10px 4px">
        ${say('change')}
      </button>
    </span>
    <a
      href="${withinSite(`checkout/cart?set=${slug}&quantity=0`)}"
      aria-label="${say('remove')}${colon(language)}${name}"
      style="color:inherit"
      >${say('remove')}</a
    >
    <span style="min-width:96px;margin-inline-start:auto;text-align:end;font-weight:600"
      >${writeCents(price_cents * quantity, currency, language)}</span
    >
    ${problem && html`<span role="alert" style="flex-basis:100%;color:#b3261e">${problem}</span>`}
  </div>`
}

/** Belongs to the quantities, too. Enter takes its first button. */
function orderForm(visit: SiteVisit, { items, buyer = {}, orderId, problem }: CartPage, canPay: boolean): Html {
  const { say, cart } = visit
  const input = (name: 'name' | 'email', type: string, complete: string) =>
    html`<label
      >${say(name)}<input
        class="site-field"
        style="${field}"
        type="${type}"
        name="${name}"
        value="${buyer[name] ?? ''}"
        required
        maxlength="200"
        autocomplete="${complete}"
    /></label>`
  const form = (content: Html | string) =>
    html`<form id="order" action="${withinSite('checkout/order')}" method="post" style="margin-top:40px">
      <input type="hidden" name="order" value="${orderId}" />
      <input type="hidden" name="goods" value="${writeCart(cart)}" />
      <input type="hidden" name="total" value="${totalOf(items)}" />
      ${content}
    </form>`
  if (!canPay) return form('')
  return form(html`
    <h2 style="font-size:26px">${say('order')}</h2>
    ${problem && html`<p role="alert" style="color:#b3261e">${problem}</p>`}
    ${input('name', 'text', 'name')}${input('email', 'email', 'email')}
    <label
      >${say('address')}<textarea
        class="site-field"
        style="${field}"
        name="address"
        rows="3"
        required
        maxlength="500"
        autocomplete="street-address"
      >
${buyer.address ?? ''}</textarea>
    </label>
    <label
      >${say('note')}<textarea class="site-field" style="${field}" name="note" rows="2" maxlength="1000">
${buyer.note ?? ''}</textarea>
    </label>
    <button class="site-button" type="submit">${say('pay')}</button>
  `)
}

type CartPage = { items: CartItem[]; takesPayments: boolean; orderId: string; buyer?: Buyer; problem?: string }

export function cartPage(visit: SiteVisit, cart: CartPage): Html {
  const { items, takesPayments } = cart
  const { say, site } = visit
  const [first] = items
  if (!first)
    return section(
      html`<h1 style="font-size:40px">${say('cart')}</h1>
        <p>${say('emptyCart')}</p>
        <a href="${withinSite(goodsPath)}" style="color:inherit">${say('goOn')}</a>`,
    )
  const isShort = items.some(({ product, quantity }) => quantity > left(product))
  return section(
    html`<h1 style="font-size:40px">${say('cart')}</h1>
      <button type="submit" form="order" formnovalidate hidden></button>
      ${items.map((item) => line(visit, item))}
      <p style="display:flex;justify-content:space-between;font-weight:600;font-size:20px;margin:20px 0">
        <span>${say('total')}</span><span>${writeCents(totalOf(items), first.product.currency, site.language)}</span>
      </p>
      <button type="submit" form="order" formnovalidate name="change" value="${goOn}" style="${quiet};padding:0">
        ${say('goOn')}
      </button>
      ${!takesPayments && html`<p style="margin-top:32px">${say('noPayments')}</p>`}
      ${orderForm(visit, cart, takesPayments && !isShort)}`,
  )
}

export const section = (content: Html): Html =>
  html`<section class="site-section"><div class="site-narrow">${content}</div></section>`

export type ShownOrder = {
  id: string
  order_number: string | null
  status: string
  items?: BoughtItem[]
  total_cents?: number
  currency?: string
  paid_back_on?: string | null
}

/** What became of a paid order, as the mails about it say it. */
function headingOf({ status, paid_back_on: isPart }: ShownOrder) {
  if (status === 'cancelled') return 'cancelled'
  if (status !== 'sent') return 'thanks'
  return isPart ? 'part' : 'sent'
}

/** What was paid, and the tax in it. */
function paidSums({ say, site }: SiteVisit, { items = [], total_cents = 0, currency = 'USD' }: ShownOrder): Html {
  const row = (label: string, cents: number) =>
    html`<span>${label}</span><span style="text-align:end">${writeCents(cents, currency, site.language)}</span>`
  return html`<p style="display:grid;grid-template-columns:auto auto;justify-content:start;gap:4px 24px">
    ${row(say('total'), total_cents)}
    ${taxesIn(items, currency).map(({ rate, cents }) => row(say('taxIn', { rate }), cents))}
  </p>`
}

/** What somebody reads who comes back from paying. */
export function orderPage(visit: SiteVisit, order: ShownOrder): Html {
  const { say } = visit
  const { id, order_number: number, status, total_cents: cents = 0, currency = 'USD' } = order
  const home = html`<p><a href="${withinSite(goodsPath)}" style="color:inherit">${say('goOn')}</a></p>`
  if (number)
    return section(
      html`<h1 style="font-size:40px">${say(headingOf(order))}</h1>
        <p>${say('number', { number })}</p>
        ${status === 'cancelled' && cents > 0 && html`<p>${say('moneyBack', { sum: writeCents(cents, currency, visit.site.language) })}</p>`}
        ${paidSums(visit, order)} ${home}`,
    )
  if (status === 'cancelled')
    return section(
      html`<h1 style="font-size:40px">${say('order')}</h1>
        <p>${say('notPaid')}</p>
        ${home}`,
    )
  return section(
    html`<h1 style="font-size:40px">${say('order')}</h1>
      <p>${say('waiting')}</p>
      <p>${say('waitingMail')}</p>
      <p><a class="site-button" href="${withinSite(`checkout/order?id=${id}`)}">${say('lookAgain')}</a></p>`,
  )
}
