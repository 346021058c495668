import { resolveBrandName } from '~/packages/core/brand/brandName'

let page = ''
let company = ''

/** A page of a company stands beside its name in the browser's tab, and any other beside the brand. */
function writeTitle(brand = resolveBrandName()): void {
  const parts = company ? [company, page] : [page]
  document.title = parts.join(' — ') + (company || page.includes(brand) ? '' : ` · ${brand}`)
}

export function showPageTitle(title: string, brand?: string): void {
  page = title
  writeTitle(brand)
}

/** Names the company whose pages follow; none for pages that stand alone. */
export function showTitleCompany(name: string): void {
  company = name
  if (page) writeTitle()
}
