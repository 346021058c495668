import { queryOptions } from '@tanstack/react-query'
import { localText, readJson } from '~/packages/db/textStore'
import { fetchHomeApps, type HomeApp } from './fetchHomeApps'

type Stored = { brand: string; readAt: number; apps: HomeApp[] }

const key = 'zorvex:home_apps'

const stored = (brand: string) => {
  const kept = readJson<Stored>(localText.get(key))
  return kept?.brand === brand ? kept : undefined
}

/** The catalogue rarely changes, so the browser keeps it: the tiles stand at once. */
export const homeAppsQuery = (brand: string) =>
  queryOptions({
    queryKey: ['home-apps', brand],
    queryFn: async ({ signal }) => {
      const apps = await fetchHomeApps(brand, signal)
      localText.set(key, JSON.stringify({ brand, readAt: Date.now(), apps } satisfies Stored))
      return apps
    },
    initialData: () => stored(brand)?.apps,
    initialDataUpdatedAt: () => stored(brand)?.readAt,
    staleTime: 3_600_000,
  })
