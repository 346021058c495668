import { useLocation } from 'react-router'
import { useFeatures, type OfferedEntry } from './featureContext'
import { currentNavItem, filterNavSections } from './navItems'
import { navSections, type EntrySection } from './navSections'
import { useNavVisibility } from './useNavVisibility'

/** The places that the signed-in person can go to, and the one where they are. */
export function useNavigationSections() {
  const { navigation } = useFeatures()
  const { pathname, search } = useLocation()
  const visibility = useNavVisibility()
  const sections = filterNavSections<OfferedEntry, EntrySection>(navSections(navigation), visibility)
  const entries = sections.flatMap((section) => section.groups.flatMap((group) => group.items))
  const current = currentNavItem(navigation, pathname, search)
  return {
    sections,
    entries,
    current,
    currentSection: sections.find((section) => section.id === current?.section),
    /** The page belongs to an entry that this person does not have. */
    isClosed: current !== undefined && !visibility.isLoading && !entries.includes(current),
  }
}
