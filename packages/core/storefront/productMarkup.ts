import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { isSoldOut, type ShownProduct, writeCents } from './storefrontProduct'
import { shopWords } from './shopWords'

/** Addresses within a site are written so until it is known where it stands. */
export const withinSite = (path: string): string => `site:/${path}`

const priceOf = ({ price_cents, compare_at_price_cents: before, currency }: ShownProduct, language: string) => {
  const isReduced = before !== null && before > price_cents
  const former = isReduced ? ` <s style="opacity:0.6">${escapeMarkup(writeCents(before, currency, language))}</s>` : ''
  return `<p class="site-price" style="margin:0 0 12px 0">${escapeMarkup(writeCents(price_cents, currency, language))}${former}</p>`
}

/** The button that puts a product into the cart. */
export function buyForm(product: ShownProduct, language: string): string {
  const say = shopWords(language)
  if (isSoldOut(product)) return `<p class="site-sold-out" style="margin:0;font-weight:600">${say('soldOut')}</p>`
  return `<form action="${withinSite('checkout/cart')}" method="get"><input type="hidden" name="add" value="${escapeMarkup(product.slug)}"><button class="site-button" type="submit" aria-label="${escapeMarkup(`${say('add')}: ${product.name}`)}">${say('add')}</button></form>`
}

/** A product among others, leading to its own page. */
export function productCard(product: ShownProduct, language: string): string {
  const { name, slug, primary_image_url: picture } = product
  const image = picture
    ? `<img class="site-picture" src="${escapeMarkup(picture)}" alt="${escapeMarkup(name)}" style="aspect-ratio:4/3;object-fit:cover;margin:0 0 12px 0" loading="lazy">`
    : '<div style="aspect-ratio:4/3;margin:0 0 12px 0;border-radius:8px;background-color:rgba(29,36,51,0.06)"></div>'
  return `<div class="site-product"><a href="${withinSite(`products/${slug}`)}" style="color:inherit;text-decoration-line:none">${image}<h3 style="margin:0 0 4px 0">${escapeMarkup(name)}</h3></a>${priceOf(product, language)}${buyForm(product, language)}</div>`
}

export const productCards = (products: ShownProduct[], language: string): string =>
  products.map((product) => productCard(product, language)).join('')

/** A product on a page of its own. */
export function productPage(product: ShownProduct, language: string): string {
  const { name, description, primary_image_url: picture } = product
  const image = picture
    ? `<img class="site-picture" src="${escapeMarkup(picture)}" alt="${escapeMarkup(name)}">`
    : '<span></span>'
  const lines = (description ?? '').split(/\n{2,}/).filter((part) => part.trim())
  const words = lines.map((line) => `<p>${escapeMarkup(line).replaceAll('\n', '<br>')}</p>`).join('')
  return `<section class="site-section"><div class="site-halves">${image}<div><h1 style="font-size:40px">${escapeMarkup(name)}</h1>${priceOf(product, language)}${words}${buyForm(product, language)}</div></div></section>`
}
