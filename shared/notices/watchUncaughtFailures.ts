import { tellOfLost } from './tellOfLost'

/** Tells of what nobody caught: a part of the application that a newer release took away, a request that did not arrive. */
export function watchUncaughtFailures(): void {
  addEventListener('unhandledrejection', ({ reason }) => void tellOfLost(reason))
}
