import { colon } from '~/packages/core/languages/colon'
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
  return `<form action="${withinSite('checkout/cart')}" method="get"><input type="hidden" name="add" value="${escapeMarkup(product.slug)}"><button class="site-button" type="submit" aria-label="${escapeMarkup(`${say('add')}${colon(language)}${product.name}`)}">${say('add')}</button></form>`
}

const frame = 'aspect-ratio:4/3;margin:0 0 12px 0'

/** Where others have a picture, the first letter of a product in the typeface of headings; in whatever color the page writes. */
function letterOf(name: string, language: string): string {
  const [first = ''] = /[\p{L}\p{N}]\p{M}*/u.exec(name) ?? []
  const ground =
    'position:absolute;top:0;right:0;bottom:0;left:0;border-radius:8px;background-color:currentColor;opacity:0.05'
  const place = `${frame};position:relative;display:flex;align-items:center;justify-content:center;font-size:72px;line-height:1`
  const letter = escapeMarkup(first.toLocaleUpperCase(language))
  return `<span aria-hidden="true" style="${place}"><span style="${ground}"></span><span style="opacity:0.3">${letter}</span></span>`
}

/** A product among others, leading to its own page. Where none of them has a picture, a line parts them. */
function productCard(product: ShownProduct, language: string, hasPictures: boolean): string {
  const { name, slug, primary_image_url: picture } = product
  const image = picture
    ? `<img class="site-picture" src="${escapeMarkup(picture)}" alt="${escapeMarkup(name)}" style="${frame};object-fit:cover" loading="lazy">`
    : ''
  const letter = !picture && hasPictures ? letterOf(name, language) : ''
  const line = hasPictures ? '' : ' style="border-top:1px solid rgba(128,128,128,0.4);padding-top:16px"'
  return `<div class="site-product"${line}><a href="${withinSite(`products/${slug}`)}" style="color:inherit;text-decoration-line:none">${image}<h3 style="margin:0 0 4px 0">${letter}${escapeMarkup(name)}</h3></a>${priceOf(product, language)}${buyForm(product, language)}</div>`
}

export function productCards(products: ShownProduct[], language: string): string {
  const hasPictures = products.some(({ primary_image_url: picture }) => picture)
  return products.map((product) => productCard(product, language, hasPictures)).join('')
}

/** A product on a page of its own. */
export function productPage(product: ShownProduct, language: string): string {
  const { name, description, primary_image_url: picture } = product
  const lines = (description ?? '').split(/\n{2,}/).filter((part) => part.trim())
  const words = lines.map((line) => `<p>${escapeMarkup(line).replaceAll('\n', '<br>')}</p>`).join('')
  const about = `<h1 style="font-size:40px">${escapeMarkup(name)}</h1>${priceOf(product, language)}${words}${buyForm(product, language)}`
  const content = picture
    ? `<div class="site-halves"><img class="site-picture" src="${escapeMarkup(picture)}" alt="${escapeMarkup(name)}"><div>${about}</div></div>`
    : `<div class="site-narrow">${about}</div>`
  return `<section class="site-section">${content}</section>`
}
