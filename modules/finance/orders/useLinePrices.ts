import { useEffect, useRef } from 'react'
import type { ChangeTradeLines } from '~/modules/finance/services/lines/TradeLines'
import type { TradeLine } from '~/modules/finance/services/lines/tradeLines'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { OrderForm } from './orderForm'
import { calculateLinePrice } from './ordersData'

type Pricing = {
  isOn: boolean
  /** What is stored keeps its prices until somebody changes item, quantity or customer. */
  first: TradeLine[]
  form: Pick<OrderForm, 'lines' | 'currency' | 'priceListId'>
  /** Whether that is the currency of the books, in which items have their price. */
  isOwnCurrency: boolean
  companyId: string
  changeLines: ChangeTradeLines
}

/** Asks what each line costs this customer. An answer to a former question is dropped, and a failure leaves the price, as
 *  does one that somebody typed. Where no list names the item any more, the price of the former list goes. */
export function useLinePrices({ isOn, first, form, isOwnCurrency, companyId, changeLines }: Pricing): void {
  const workspaceId = useWorkspaceId()
  const { lines, currency, priceListId } = form
  const asked = useRef<Map<string, string>>(undefined)
  const listed = useRef(new Map<string, number>())
  useEffect(() => {
    if (!isOn) return
    const questionOf = ({ item_id, quantity }: TradeLine) =>
      JSON.stringify([item_id, quantity, companyId, priceListId, currency])
    asked.current ??= new Map(first.map((line) => [line.id, questionOf(line)]))
    const known = asked.current
    for (const line of lines) {
      const question = questionOf(line)
      if (known.get(line.id) === question) continue
      known.set(line.id, question)
      if (!line.item_id) continue
      const wish = {
        workspaceId,
        itemId: line.item_id,
        quantity: line.quantity ?? 1,
        companyId,
        listId: priceListId,
        currency,
      }
      void calculateLinePrice(wish).then(
        (price) => {
          if (known.get(line.id) !== question) return
          const former = listed.current.get(line.id)
          if (price === null) listed.current.delete(line.id)
          else listed.current.set(line.id, price)
          if (price === null && former === undefined) return
          changeLines((before) =>
            before.map((other) => {
              const { unit_price, usual_price } = other
              const isTyped = unit_price !== null && unit_price !== former && unit_price !== usual_price
              if (other.id !== line.id || isTyped) return other
              return { ...other, unit_price: price ?? (isOwnCurrency ? (other.usual_price ?? null) : null) }
            }),
          )
        },
        () => undefined,
      )
    }
  }, [isOn, first, lines, currency, isOwnCurrency, priceListId, companyId, changeLines, workspaceId])
}
