import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useLocation } from 'react-router'

/**
 * With each page of the console that is opened, searched or narrowed, asks what the person's role opens by now: to somebody whose
 * access was taken, its lists would seem empty.
 */
export function RightsRefresh() {
  const { pathname, search } = useLocation()
  const queryClient = useQueryClient()
  const isInConsole = pathname === '/super-admin' || pathname.startsWith('/super-admin/')
  useEffect(() => {
    if (isInConsole) void queryClient.invalidateQueries({ queryKey: ['omnar-context'] })
  }, [isInConsole, pathname, search, queryClient])
  return null
}
