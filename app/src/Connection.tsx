import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { followConnection } from '~/packages/core/offline/followConnection'
import { OfflineBanner } from '~/shared/offline/OfflineBanner'

/** Follows the connection for as long as somebody is signed in, and tells when it is gone. */
export function Connection() {
  const queryClient = useQueryClient()
  useEffect(() => followConnection(queryClient), [queryClient])
  return <OfflineBanner />
}
