import { type ComponentType, createElement, use } from 'react'
import { loadWithRetry } from './loadWithRetry'

/** React reads a failed promise once more before it shows the error. After that a retry may load again. */
const failureLasts = 1000

/** A component that is fetched when it is first shown, within a `Suspense`. Unlike `lazy` it can be tried again. */
export function lazyWithRetry<Props extends object>(load: () => Promise<ComponentType<Props>>): ComponentType<Props> {
  let loading: Promise<ComponentType<Props>> | undefined
  const start = () =>
    loadWithRetry(load).catch((error: unknown) => {
      setTimeout(() => (loading = undefined), failureLasts)
      throw error
    })
  return function LatePart(props: Props) {
    loading ??= start()
    return createElement(use(loading), props)
  }
}
