import { useEffect, useRef } from 'react'
import type { ChangeTradeLines } from '~/modules/finance/services/lines/TradeLines'
import type { TradeLine } from '~/modules/finance/services/lines/tradeLines'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { pricedAnew, type OrderForm } from './orderForm'
import { calculateLinePrice } from './ordersData'

type Pricing = {
  isOn: boolean
  /** What is stored keeps its prices until somebody changes item, quantity or customer. */
  first: TradeLine[]
  form: Pick<OrderForm, 'lines' | 'currency' | 'priceListId'>
  /** That of the books, in which items have their price. */
  baseCurrency: string
  companyId: string
  changeLines: ChangeTradeLines
}

/** Asks what each line costs this customer. An answer to a former question is dropped, and a failure leaves the price, as
 *  does one that somebody typed: it differs from what the line cost by its facts before. */
export function useLinePrices({ isOn, first, form, baseCurrency, companyId, changeLines }: Pricing): void {
  const workspaceId = useWorkspaceId()
  const { lines, currency, priceListId } = form
  const asked = useRef<Map<string, string>>(undefined)
  /** By which facts each line has its price. */
  const priced = useRef<Map<string, string>>(undefined)
  const answers = useRef(new Map<string, Promise<number | null>>())
  useEffect(() => {
    if (!isOn) return
    const questionOf = ({ item_id: itemId = '', quantity }: TradeLine) =>
      JSON.stringify({ workspaceId, itemId, quantity: quantity ?? 1, companyId, listId: priceListId, currency })
    const costOf = (question: string): Promise<number | null> => {
      const known = answers.current.get(question)
      if (known) return known
      const answer = calculateLinePrice(JSON.parse(question))
      answers.current.set(question, answer)
      answer.catch(() => answers.current.delete(question))
      return answer
    }
    asked.current ??= new Map(first.map((line) => [line.id, questionOf(line)]))
    priced.current ??= new Map(first.flatMap((line) => (line.item_id ? [[line.id, questionOf(line)]] : [])))
    const [latest, basis] = [asked.current, priced.current]
    for (const line of lines) {
      const question = questionOf(line)
      if (latest.get(line.id) === question) continue
      latest.set(line.id, question)
      if (!line.item_id) continue
      const before = basis.get(line.id)
      void Promise.all([costOf(question), before ? costOf(before) : null]).then(
        ([listed, former]) => {
          if (latest.get(line.id) !== question) return
          basis.set(line.id, question)
          const own = currency === baseCurrency ? (line.usual_price ?? null) : null
          const cost = { former, own, listed }
          changeLines((now) => now.map((other) => (other.id === line.id ? pricedAnew(other, cost) : other)))
        },
        () => undefined,
      )
    }
  }, [isOn, first, lines, currency, baseCurrency, priceListId, companyId, changeLines, workspaceId])
}
