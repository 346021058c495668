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
  companyId: string
  changeLines: ChangeTradeLines
}

/** Asks what each line costs this customer. An answer to a former question is dropped, and a failure leaves the price. */
export function useLinePrices({ isOn, first, form, companyId, changeLines }: Pricing): void {
  const workspaceId = useWorkspaceId()
  const { lines, currency, priceListId } = form
  const asked = useRef<Map<string, string>>(undefined)
  useEffect(() => {
    if (!isOn) return
    const questionOf = ({ item, quantity }: TradeLine) =>
      JSON.stringify([item?.value, quantity, companyId, priceListId, currency])
    asked.current ??= new Map(first.map((line) => [line.id, questionOf(line)]))
    const known = asked.current
    for (const line of lines) {
      const question = questionOf(line)
      if (known.get(line.id) === question) continue
      known.set(line.id, question)
      if (!line.item) continue
      const wish = {
        workspaceId,
        itemId: line.item.value,
        quantity: line.quantity ?? 1,
        companyId,
        listId: priceListId,
        currency,
      }
      void calculateLinePrice(wish).then(
        (unit_price) => {
          if (unit_price === null || known.get(line.id) !== question) return
          changeLines((before) => before.map((other) => (other.id === line.id ? { ...other, unit_price } : other)))
        },
        () => undefined,
      )
    }
  }, [isOn, first, lines, currency, priceListId, companyId, changeLines, workspaceId])
}
