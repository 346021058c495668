import { useLocation } from 'react-router'
import { rememberLast } from '~/packages/core/rememberLast'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useOmnarContext } from '~/packages/core/workspace/useOmnarContext'
import { useFeatures, type OfferedEntry } from './featureContext'
import { arrangedSection, standIn, withChosenApps, withoutTwins } from './arrangedSections'
import { arrangementOf } from './groupNavItemsForCustomisation'
import {
  currentNavItem,
  isAreaNearer,
  filterNavSections,
  isBelow,
  isNavItemVisible,
  sectionAt,
  twinAddress,
  type NavVisibilityContext,
} from './navItems'
import { navSections, type EntrySection } from './navSections'
import { useNavVisibility } from './useNavVisibility'

type NavItemRows = Parameters<typeof arrangementOf>[0]
type Areas = ReturnType<typeof useFeatures>['areas']

const entriesOf = (sections: EntrySection[]) => sections.flatMap(({ groups }) => groups.flatMap(({ items }) => items))

const placesOf = rememberLast((navigation: OfferedEntry[], rows: NavItemRows, visibility: NavVisibilityContext) => {
  const arrangement = withChosenApps(arrangementOf(rows), navigation, visibility.enabledAppIds)
  const arranged = navSections(navigation).map((section) => arrangedSection(section, arrangement))
  const open = filterNavSections<OfferedEntry, EntrySection>(arranged, visibility)
  const sections = withoutTwins(open)
  return { sections, shown: entriesOf(sections), entries: entriesOf(open) }
})

const currentOf = rememberLast(currentNavItem<OfferedEntry>)

/** Whether a link to another page leads there, or away again. */
const mayOpenOf = rememberLast(
  (navigation: OfferedEntry[], areas: Areas, entries: OfferedEntry[]) =>
    (address: string): boolean => {
      if (areas.some((one) => one.isOpenToAll && isBelow(address, one.href))) return true
      const entry = currentNavItem(navigation, address)
      return !entry || entry.isOpenToAll || entries.includes(entry) || !!twinAddress(navigation, entries, address)
    },
)
const noRows: NavItemRows = []
/** Until it is known what somebody may open, a name leads to its record: the page itself says where it is closed. */
const anywhere = () => true

/** The places that the signed-in person can go to, and the one where they are. */
export function useNavigationSections() {
  const { navigation, areas } = useFeatures()
  const { pathname, search } = useLocation()
  const visibility = useNavVisibility()
  const { currentMembership } = useCurrentWorkspace()
  const { isLoading: isPersonLoading } = useOmnarContext()
  const { sections, shown, entries } = placesOf(navigation, currentMembership?.nav_items ?? noRows, visibility)
  const current = currentOf(navigation, pathname, search)
  const open = areas.find((one) => one.isOpenToAll && isBelow(pathname, one.href))
  // A page that stands with another one's entry may ask for more than that does.
  const area = areas.find((one) => isBelow(pathname, one.href) && (!current || isAreaNearer(one, current, pathname)))
  const isAreaOpen = !area || isNavItemVisible(area, visibility)
  const page = open ?? (isAreaOpen ? current : undefined) ?? area
  const isUnknown = visibility.isLoading || (page?.minRole === 'operator' && isPersonLoading)
  const isOpen = isAreaOpen && (!current || current.isOpenToAll || entries.includes(current))
  const isShown = open !== undefined || isOpen
  const isClosed = !isUnknown && !isShown
  const place = standIn(shown, current)
  const sectionId = place?.section ?? sectionAt(navigation, pathname)
  const currentSection = sections.find((section) => section.id === sectionId)
  return {
    sections,
    entries,
    mayOpen: visibility.isLoading ? anywhere : mayOpenOf(navigation, areas, entries),
    current: place,
    currentSection,
    /** Its places appear as soon as it is known what the person may open. */
    isSectionComing: isUnknown && !currentSection && sectionId !== undefined,
    /** What the page belongs to, and whether that is closed to this person. */
    page,
    isClosed,
    /** Where they can open it all the same. */
    twin: isClosed ? twinAddress(navigation, entries, pathname) : undefined,
  }
}
