import { type ComponentType, createElement, Fragment, use } from 'react'
import { AwaitedTexts } from '~/packages/core/languages/AwaitedTexts'
import { loadWithRetry } from './loadWithRetry'
import { readAtOnce } from './readAtOnce'

/** React reads a failed promise once more before it shows the error. After that a retry may load again. */
const failureLasts = 1000

/** `preload` fetches it ahead, where it will soon be shown. */
export type LatePart<Props extends object> = ComponentType<Props> & { preload: () => void }

/** A component that is fetched when it is first shown, within a `Suspense`. Unlike `lazy` it can be tried again. */
export function lazyWithRetry<Props extends object>(load: () => Promise<ComponentType<Props>>): LatePart<Props> {
  let loading: Promise<ComponentType<Props>> | undefined
  const start = () =>
    readAtOnce(
      loadWithRetry(load).catch((error: unknown) => {
        setTimeout(() => (loading = undefined), failureLasts)
        throw error
      }),
    )
  function LatePart(props: Props) {
    loading ??= start()
    return createElement(Fragment, null, createElement(use(loading), props), createElement(AwaitedTexts))
  }
  LatePart.preload = () => {
    loading ??= start()
    // Whoever shows it tells of the failure.
    loading.catch(() => undefined)
  }
  return LatePart
}
