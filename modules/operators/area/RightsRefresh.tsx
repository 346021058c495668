import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useLocation } from 'react-router'

/** With each page of the console that is opened, asks what the person's role opens by now. */
export function RightsRefresh() {
  const { pathname } = useLocation()
  const queryClient = useQueryClient()
  const isInConsole = pathname === '/super-admin' || pathname.startsWith('/super-admin/')
  useEffect(() => {
    if (isInConsole) void queryClient.invalidateQueries({ queryKey: ['omnar-context'] })
  }, [isInConsole, pathname, queryClient])
  return null
}
