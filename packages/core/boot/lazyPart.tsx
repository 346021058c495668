import { type ComponentType, createElement, use, useEffect, useState } from 'react'
import { onlineMonitor } from '~/packages/core/offline/onlineMonitor'
import { useOnline } from '~/packages/core/offline/useOnline'

/**
 * A part that its page can do without, such as a calendar or a badge. It is fetched when it is first shown, within a
 * `Suspense`. What the network does not bring stays away until the connection is back, and the page goes on without.
 */
export function lazyPart<Props extends object>(load: () => Promise<ComponentType<Props>>): ComponentType<Props> {
  let loading: Promise<ComponentType<Props> | undefined> | undefined
  let waitsForConnection = false
  const start = () =>
    load().catch((error: unknown) => {
      waitsForConnection = !onlineMonitor.online
      // With a connection a newer release has taken it away, which the page tells by itself.
      if (!waitsForConnection) void Promise.reject(error)
      return undefined
    })

  return function LazyPart(props: Props) {
    const isOnline = useOnline()
    const [, tryAgain] = useState(0)
    useEffect(() => {
      if (!isOnline || !waitsForConnection) return
      waitsForConnection = false
      loading = undefined
      tryAgain((count) => count + 1)
    }, [isOnline])
    loading ??= start()
    const Part = use(loading)
    return Part ? createElement(Part, props) : null
  }
}
