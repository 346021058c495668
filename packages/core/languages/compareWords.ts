import { translations } from '~/packages/core/translations'

const orders = new Map<string, Intl.Collator>()

/** Names in the order of the language that somebody reads, whatever their browser speaks: in Norwegian "Åse" stands last. */
export function compareWords(one: string, other: string): number {
  const { language } = translations
  const order = orders.get(language) ?? new Intl.Collator(language, { numeric: true })
  orders.set(language, order)
  return order.compare(one, other)
}
