import { useQuery } from '@tanstack/react-query'
import { useCallback, useEffect, useState } from 'react'
import { isEmpty, newSale, type Sale } from '~/modules/retail/services/sale/sale'
import { saleKey } from '~/modules/retail/services/sale/waitingSale'
import { localText, readJson } from '~/packages/db/textStore'
import { pointsQuery } from './customersData'

/** The sale at this device, which outlives a reload until it is paid or parked. */
export function useSale(venueId: string) {
  const key = saleKey(venueId)
  const [sale, setSale] = useState(() => {
    const kept = readJson<Sale>(localText.get(key))
    // Two windows that begin with nothing ring up two sales.
    return kept && !isEmpty(kept) ? kept : newSale()
  })
  useEffect(() => void localText.set(key, JSON.stringify(sale)), [key, sale])
  const change = useCallback((next: (now: Sale) => Sale) => setSale(next), [])
  const { customer } = sale
  const points = useQuery(pointsQuery(customer?.id ?? '')).data?.[0]?.loyalty_points
  const hasPoints = customer && typeof points === 'number'
  return { sale: hasPoints ? { ...sale, customer: { ...customer, loyalty_points: points } } : sale, change }
}
