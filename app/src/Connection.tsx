import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { isNativeShell } from '~/packages/core/boot/nativeShell'
import { keepResumePath } from '~/packages/core/boot/resumePath'
import { followConnection } from '~/packages/core/offline/followConnection'
import { firstQuiet } from '~/packages/db/firstQuiet'
import { whenAtRest } from '~/packages/core/boot/whenAtRest'
import { OfflineBanner } from '~/shared/offline/OfflineBanner'

/** The first page has the network to itself, and whoever works in it the machine. */
const quietBeforeWorker = 4000

const isInstalled = () => isNativeShell() || matchMedia('(display-mode: standalone)').matches

/** Follows the connection for as long as somebody is signed in, and remembers where they are for the next start. */
export function Connection() {
  const queryClient = useQueryClient()
  const { pathname, search } = useLocation()
  useEffect(() => followConnection(queryClient), [queryClient])
  useEffect(() => {
    const install = () => {
      void firstQuiet()
        .then(() => import('~/packages/core/offline/installServiceWorker'))
        .then((file) => file.installServiceWorker())
        .catch(() => undefined)
    }
    return whenAtRest(install, quietBeforeWorker)
  }, [])
  useEffect(() => {
    if (isInstalled()) keepResumePath(pathname + search)
  }, [pathname, search])
  return <OfflineBanner />
}
