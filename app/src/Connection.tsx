import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { keepResumePath } from '~/packages/core/boot/resumePath'
import { followConnection } from '~/packages/core/offline/followConnection'
import { OfflineBanner } from '~/shared/offline/OfflineBanner'

const isInstalled = () => isNativeShell() || matchMedia('(display-mode: standalone)').matches

/** Follows the connection for as long as somebody is signed in, and remembers where they are for the next start. */
export function Connection() {
  const queryClient = useQueryClient()
  const { pathname, search } = useLocation()
  useEffect(() => followConnection(queryClient), [queryClient])
  useEffect(() => {
    if (isInstalled()) keepResumePath(pathname + search)
  }, [pathname, search])
  return <OfflineBanner />
}
