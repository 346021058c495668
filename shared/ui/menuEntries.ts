import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { searchOptions } from './optionSearch'

export type MenuItem = {
  label: string
  /** Second line, for a choice that needs a word of explanation. */
  text?: ReactNode
  /** More words by which it is found where the menu is searched. */
  keywords?: string
  icon?: LucideIcon
  /** A face, a dot or a logo in place of the icon. */
  mark?: ReactNode
  /** Written as "⌘D". */
  shortcut?: string
  /** Present on choices that can be on or off; the chosen ones carry a tick. */
  checked?: boolean
  danger?: boolean
  disabled?: boolean
  /** Closed to the person for now; choosing it says why. */
  isLocked?: boolean
  /** Leaves the menu open, as for an entry that only says why it rests. */
  staysOpen?: boolean
  /** Leads to a page, and can be opened in a new tab. */
  href?: string
  onSelect?: () => void
  /** Opens beside the entry. */
  entries?: MenuEntry[]
}

/** A `MenuSection`, which finds its entries by itself once the menu is open. */
type Section = { section: ReactNode }

/** `'line'` parts groups; what is absent is left out, so that an entry may depend on a condition. */
export type MenuEntry = MenuItem | Section | { heading: string } | 'line' | false | null | undefined

type Shown = MenuItem | Section | { heading: string } | 'line'

export const isItem = (entry: MenuEntry): entry is MenuItem =>
  Boolean(entry) && typeof entry === 'object' && 'label' in (entry as object)

export const isSection = (entry: MenuEntry): entry is Section =>
  Boolean(entry) && typeof entry === 'object' && 'section' in (entry as object)

const isContent = (entry: MenuEntry) => isItem(entry) || isSection(entry)

/** The entries to draw: without gaps, and without lines or headings that part nothing. */
export function shownEntries(entries: MenuEntry[], search = ''): Shown[] {
  // What stands below a name says what it is for: "Counter" is found by "shop".
  if (search.trim())
    return searchOptions(
      entries.filter(isItem).map((item) => ({ ...item, note: item.text })),
      search,
    )
  const shown: Shown[] = []
  for (const entry of entries) {
    if (!entry) continue
    const before = shown.at(-1)
    const isPart = !isContent(entry)
    if (isPart && before !== undefined && before !== 'line' && !isContent(before)) shown.pop()
    if (entry === 'line' && (shown.length === 0 || shown.at(-1) === 'line')) continue
    shown.push(entry)
  }
  while (shown.length > 0 && !isContent(shown.at(-1))) shown.pop()
  return shown
}

/** Above nine entries a menu is searched, not read. */
export const needsSearch = (entries: MenuEntry[]) => entries.filter(isItem).length > 9
