import { useQueryClient } from '@tanstack/react-query'
import { bankQueries } from './bankData'

/** After a change all lists of the bank are read anew, and others that are named. */
export function useRefreshBank() {
  const queryClient = useQueryClient()
  return (...more: string[]) =>
    Promise.all([...bankQueries, ...more].map((name) => queryClient.invalidateQueries({ queryKey: [name] })))
}
