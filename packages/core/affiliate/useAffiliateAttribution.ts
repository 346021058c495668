import { useCallback, useState } from 'react'
import {
  clearAttribution,
  getAttributionAge,
  getDaysRemaining,
  getStoredAffiliate,
  storeAttribution,
} from './affiliateAttribution'

/** Whose link brought the person here. */
export function useAffiliateAttribution() {
  const [currentAffiliate, setCurrent] = useState(() => getStoredAffiliate())
  return {
    currentAffiliate,
    getStoredAffiliate,
    storeAttribution: useCallback((id: string) => {
      storeAttribution(id)
      setCurrent(id)
    }, []),
    clearAttribution: useCallback(() => {
      clearAttribution()
      setCurrent(null)
    }, []),
    getAttributionAge,
    getDaysRemaining,
  }
}
