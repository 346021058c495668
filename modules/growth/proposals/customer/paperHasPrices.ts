import { coinDigits } from '~/packages/core/coins'
import type { OpenedProposal } from './openedProposal'

/** Sums are told apart by their digits: each language writes them in its own way. */
const digitsOf = (text: string) => text.replace(/\D/g, '')

/** Whether the paper itself lists what is offered with what each comes to, so that nobody has to read it twice. */
export function paperHasPrices(page: string | null, items: OpenedProposal['items'], currency: string): boolean {
  const coins = coinDigits(currency)
  const { body } = new DOMParser().parseFromString(page ?? '', 'text/html')
  for (const part of body.querySelectorAll('style, script')) part.remove()
  const rows = [...body.querySelectorAll('tr')].map(({ textContent }) => textContent ?? '')
  return (
    items.length > 0 &&
    items.every(({ name, description, quantity = 1, unit_price = 0, amount }) => {
      const words = (name || description || '').trim()
      const [whole = '', part = ''] = (amount ?? quantity * unit_price).toFixed(coins).split('.')
      const sum = digitsOf(whole) + (Number(part) ? part : '')
      return rows.some((row) => row.includes(words) && digitsOf(row).includes(sum))
    })
  )
}
