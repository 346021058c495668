import type { OfferedEntry } from './featureContext'
import type { NavGroup } from './navItems'
import { sections, type Section } from './sections'

export type EntrySection = Section & { groups: NavGroup<OfferedEntry>[] }

/** Entries in their sections and groups; a group stands where its first entry does. */
export function navSections(entries: OfferedEntry[]): EntrySection[] {
  return sections.map((section) => {
    const groups = new Map<string, NavGroup<OfferedEntry>>()
    for (const entry of entries) {
      if (entry.section !== section.id) continue
      const id = entry.group?.key ?? ''
      const group = groups.get(id) ?? { id, title: entry.group, items: [] }
      group.items.push(entry)
      groups.set(id, group)
    }
    return { ...section, groups: [...groups.values()] }
  })
}
