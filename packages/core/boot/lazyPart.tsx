import { type ComponentType, use, useEffect, useState } from 'react'
import type { LatePart } from './lazyWithRetry'
import { loadTwice } from './loadWithRetry'
import { readAtOnce } from './readAtOnce'
import { AwaitedTexts } from '~/packages/core/languages/AwaitedTexts'
import { useOnline } from '~/packages/core/offline/useOnline'

/**
 * A part that its page can do without, such as a calendar or a badge. It is fetched when it is first shown, within a
 * `Suspense`, and appears with its texts. What the network does not bring stays away until the connection is back, and the page goes on without.
 */
export function lazyPart<Props extends object>(load: () => Promise<ComponentType<Props>>): LatePart<Props> {
  let loading: Promise<ComponentType<Props> | undefined> | undefined
  let hasFailed = false
  const start = () =>
    readAtOnce(
      loadTwice(load).catch((error: unknown) => {
        hasFailed = true
        // Told to the person where it means that a newer release has taken the part away.
        void Promise.reject(error)
        return undefined
      }),
    )

  function LazyPart(props: Props) {
    const isOnline = useOnline()
    const [, tryAgain] = useState(0)
    useEffect(() => {
      if (!isOnline || !hasFailed) return
      hasFailed = false
      loading = undefined
      tryAgain((count) => count + 1)
    }, [isOnline])
    loading ??= start()
    const Part = use(loading)
    return (
      Part && (
        <>
          <Part {...props} />
          <AwaitedTexts />
        </>
      )
    )
  }
  LazyPart.preload = () => {
    loading ??= start()
  }
  return LazyPart
}
