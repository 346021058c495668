import panels from 'virtual:features/panels'
import started from 'virtual:features/start'
import { type OfferedEntry, type Offers, offersOf } from '~/shared/nav/featureContext'
import { firstPlaces, type SectionId } from '~/shared/nav/places'
import { currentNavItem, sectionAt } from '~/shared/nav/navItems'

const listeners = new Set<() => void>()
/** Names of entries come with their section. */
const unnamed: Partial<OfferedEntry> = { label: { key: 'common:unnamed', english: '' } }
const first = offersOf(started)
let offers: Offers = {
  ...first,
  navigation: first.navigation.map((entry) => ({ ...unnamed, ...entry })),
  complete,
}
let loading: Promise<void> | undefined
const opened = new Set<string>()

function take(next: Offers): void {
  offers = next
  for (const listener of listeners) listener()
}

export const currentOffers = () => offers
export function followOffers(listener: () => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

/** What is on screen already stays as it is: drawn anew it would lose its state. */
function complete(): void {
  loading ??= import('virtual:features/all').then(
    ({ default: features }) => {
      const all = offersOf(features)
      const shown = new Map(offers.navigation.filter((entry) => entry.icon).map((entry) => [entry.href, entry]))
      take({
        ...all,
        // Only the words for the search are new to them.
        navigation: all.navigation.map((entry) => ({ ...entry, ...shown.get(entry.href), keywords: entry.keywords })),
        parts: [...offers.parts, ...all.parts.filter(({ place }) => !firstPlaces.includes(place))],
      })
    },
    (error: unknown) => {
      loading = undefined
      window.addEventListener('online', complete, { once: true })
      // Told to the person where it means that a newer release has taken it away.
      throw error
    },
  )
}

/** Fetches the names, icons and counts of the section to which an address belongs, and of one that shows the same page. */
export async function completePanel(pathname: string): Promise<void> {
  const { navigation } = offers
  const there = currentNavItem(navigation, pathname)?.twin?.[1] ?? pathname
  await Promise.all([pathname, there].map((address) => completeSection(sectionAt(navigation, address))))
}

async function completeSection(section: SectionId | undefined): Promise<void> {
  const load = section && panels[section]
  if (!load || opened.has(section) || !offers.complete) return
  opened.add(section)
  const found = await load().catch(() => void opened.delete(section))
  if (!found || !offers.complete) return
  const entries = new Map(offersOf(found.default).navigation.map((entry) => [entry.href, entry]))
  take({
    ...offers,
    navigation: offers.navigation.map((entry) => {
      const shown = entries.get(entry.href)
      return shown ? { ...entry, ...shown } : entry
    }),
  })
}
