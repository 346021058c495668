import { useLocation } from 'react-router'

/** The address at which an order opens beside the list in view. */
export function useSaleAddress(): (id: string) => string {
  const { pathname, search } = useLocation()
  return (id) => {
    const params = new URLSearchParams(search)
    params.set('sale', id)
    return `${pathname}?${params}`
  }
}
