import { text } from '~/packages/core/text'
import type { OfferedEntry } from './featureContext'
import { groupNavItemsForCustomisation, type NavArrangement } from './groupNavItemsForCustomisation'
import { navItemId, type NavGroup } from './navItems'
import type { EntrySection } from './navSections'

/** The last group of a panel, with what the workspace does without. It unfolds in place. */
export const moreGroup = 'more'

/** Of so few apps each was chosen for its own sake. */
const fewApps = 15

/** In a workspace with few apps the first page of each has its place from the start: who was given the counter looks for it. */
export function withChosenApps(
  arrangement: NavArrangement,
  entries: OfferedEntry[],
  apps: ReadonlySet<string> | undefined,
): NavArrangement {
  if (!apps || apps.size > fewApps) return arrangement
  const first = [...apps].flatMap((app) => entries.find(({ appId }) => appId?.toLowerCase() === app) ?? [])
  return { ...arrangement, used: new Set([...arrangement.used, ...first.map(navItemId)]) }
}

/** Whether an entry waits there by itself: nobody has used its page yet. */
export const isUnused = (entry: OfferedEntry, { used }: NavArrangement) => !entry.isBasic && !used.has(navItemId(entry))

/**
 * The entries of a section as the workspace arranged and uses them. What an administrator gave a place keeps it. The pages
 * about the product itself are there for everybody.
 */
export function arrangedSection(section: EntrySection, arrangement: NavArrangement): EntrySection {
  const more: NavGroup<OfferedEntry> = { id: moreGroup, title: text('nav:more', 'More'), items: [] }
  const lists = groupNavItemsForCustomisation([...section.groups, more], arrangement)
  const waits = (entry: OfferedEntry) =>
    section.place !== 'foot' && isUnused(entry, arrangement) && !arrangement.order.has(navItemId(entry))
  const groups = section.groups.map((group) => ({ ...group, items: lists.get(group.id) ?? [] }))
  const waiting = groups.flatMap(({ items }) => items.filter(waits))
  return {
    ...section,
    groups: [
      ...groups.map((group) => ({ ...group, items: group.items.filter((entry) => !waiting.includes(entry)) })),
      { ...more, items: [...(lists.get(moreGroup) ?? []), ...waiting] },
    ],
  }
}

/** The pages that stand in the panel, without those behind "More". */
export const usedGroups = ({ groups }: EntrySection) => groups.filter(({ id }) => id !== moreGroup)
export const unusedEntries = ({ groups }: EntrySection) => groups.find(({ id }) => id === moreGroup)?.items ?? []

const areTwins = ({ twin: one }: OfferedEntry, { twin: other }: OfferedEntry) =>
  one !== undefined && one[0] === other?.[1] && one[1] === other[0]

/** Whoever has the same page in two sections sees it in the first of them. */
export function withoutTwins(sections: EntrySection[]): EntrySection[] {
  const before: OfferedEntry[] = []
  const isFirst = (entry: OfferedEntry) => {
    if (before.some((one) => areTwins(one, entry))) return false
    if (entry.twin) before.push(entry)
    return true
  }
  return sections.flatMap((section) => {
    const groups = section.groups.map((group) => ({ ...group, items: group.items.filter(isFirst) }))
    const filled = groups.filter(({ items }) => items.length > 0)
    return filled.length > 0 ? [{ ...section, groups: filled }] : []
  })
}

/** The entry as which a page stands in the panels. */
export function standIn(shown: OfferedEntry[], entry: OfferedEntry | undefined): OfferedEntry | undefined {
  if (!entry || shown.includes(entry)) return entry
  return shown.find((one) => areTwins(one, entry)) ?? entry
}
