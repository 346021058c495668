import { matchPath } from 'react-router'
import { whenIdle } from '~/packages/core/whenIdle'
import type { FeatureRoute } from './feature'

const primaryPaths = ['/home', '/customers', '/marketing', '/ops', '/intelligence', '/settings', '/brand']
const firstDelay = 3000

type Connection = { saveData?: boolean; effectiveType?: string }

/** An editor needs the whole line, and a person who pays for every byte wants none in advance. */
function isUnwelcome(): boolean {
  const { connection } = navigator as Navigator & { connection?: Connection }
  const isSlow = connection?.saveData === true || /2g/.test(connection?.effectiveType ?? '')
  return isSlow || !navigator.onLine || /^\/create(\/|$)/.test(location.pathname)
}

/** Fetches the code of the pages that most people open next, one after the other, while nothing else is going on. */
export function prefetchPrimaryRoutes(routes: FeatureRoute[]): void {
  if (isUnwelcome()) return
  const warm = (path: string) => {
    const route = routes.find((candidate) => matchPath(candidate.path, path))
    // Who opens the page later is told when its code cannot be loaded.
    if (route && !isUnwelcome()) route.screen().catch(() => undefined)
  }
  setTimeout(() => {
    if (isUnwelcome()) return
    primaryPaths.forEach((path, place) => whenIdle(() => setTimeout(() => warm(path), place * 200), 4000))
  }, firstDelay)
}
