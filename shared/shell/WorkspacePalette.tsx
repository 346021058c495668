/*
 * Builds the groups of the command palette from the typed text: records, colleagues, offers of
 * features, actions, pages and apps that are not switched on. Small hooks turn each source into
 * Found items, which carry either an href or something to run, and closing turns these into
 * palette items that shut the palette before they act. Feature parts rendered beside the palette
 * read the query from context and hand their groups back through offer. The order of the groups
 * depends on the text, and a group with an exact name moves to the front.
 */
import { useQuery } from '@tanstack/react-query'
import { Languages, LayoutGrid, LogOut, Monitor, Moon, Sun, UserRound } from 'lucide-react'
import { useCallback, useMemo, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { useSignOut } from '~/packages/core/identity/useSignOut'
import { languageName } from '~/packages/core/languages/languageName'
import { availableLanguages } from '~/packages/core/languages/loadLanguage'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { useTheme } from '~/packages/core/theme/useTheme'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { HomeApp } from '~/shared/apps/fetchHomeApps'
import { useMissingApps } from '~/shared/apps/useMissingApps'
import { useAllFeatures } from '~/shared/nav/featureContext'
import { FeatureParts } from '~/shared/nav/FeatureParts'
import { isNavItemVisible } from '~/shared/nav/navItems'
import { useBeginRecord } from '~/shared/nav/newRecord'
import { currentPageActions } from '~/shared/nav/pageActions'
import { type PaletteOffer, PaletteOffers } from '~/shared/nav/paletteOffers'
import { recentRecords, type RecentRecord } from '~/packages/core/workspace/recentRecords'
import { useNavigationSections } from '~/shared/nav/useNavigationSections'
import { useNavVisibility } from '~/shared/nav/useNavVisibility'
import { CommandPalette, type PaletteItem } from '~/shared/ui/CommandPalette'
import { shortcutText } from '~/shared/ui/shortcut'
import { useSettled } from '~/shared/ui/useSettled'
import { switchLanguage } from '~/shared/languages/switchLanguage'
import { recordSearchQuery } from './recordSearch'
import { isMeant, searchByWords } from './searchByWords'

type Props = {
  /**
   * Only the starting text: it seeds the state once, and a later change of this prop does not
   * alter what is typed.
   */
  firstQuery: string
  onPerson: (person: { id: string; name: string }) => void
  /** One that the workspace has not switched on. */
  onApp: (app: HomeApp) => void
  onClose: () => void
}

/** Finds records of the workspace, things to do, and places to go to. */
export function WorkspacePalette({ firstQuery, onPerson, onApp, onClose }: Props) {
  const { t } = useTranslation('common')
  const navigate = useNavigate()
  const [query, setQuery] = useState(firstQuery)
  const records = useRecords(query)
  // The order matters for the cut below: with an empty query only the first four actions can show,
  // so those of the page come before themes and languages.
  const actions = [...useActions(), ...useOwnChoices()]
  const colleagues = useColleagues(query, onPerson)
  const places = searchByWords(usePlaces(), query)
  const missing = searchByWords(useAppsThatAreOff(onApp), query)
  // The one way from Found to PaletteItem. It takes out href and run, and puts a single onSelect
  // in their place.
  const closing = ({ href, run, ...item }: Found): PaletteItem => ({
    ...item,
    // Closing comes first, so the palette is told to go before a page, dialog or action takes
    // over. If an item has both, href wins and run is not called.
    onSelect: () => {
      onClose()
      if (href) void navigate(href)
      else run?.()
    },
  })
  // Keyed by heading: a feature that offers again replaces its earlier group in the same position,
  // and two features with one heading would overwrite each other.
  const [offers, setOffers] = useState<Record<string, PaletteOffer>>({})
  // The updater form lets several parts offer in one pass without losing a group, and needs no
  // dependencies, so the function stays the same for the life of the palette.
  const offer = useCallback((group: PaletteOffer) => setOffers((all) => ({ ...all, [group.heading]: group })), [])
  // Each offer renders this component again. Without the memo that would make a new context value
  // every time and render its readers again; now it changes only with the query.
  const palette = useMemo(() => ({ query, offer }), [query, offer])
  // With text typed, these groups stand after the colleagues; with none, they come last.
  const offered = Object.values(offers).map(({ heading, items }) => ({ heading, items: items.map(closing) }))
  // A record that a feature already offers is left out of the Records group, so the same id is not
  // listed twice.
  const isOffered = ({ id }: Found) => offered.some(({ items }) => items.some((item) => item.id === id))

  // Limits the actions and the pages only. A query of nothing but spaces counts as empty.
  const most = query.trim() ? 8 : 4
  // Used as a sort key of 1 or 0. The sort is stable, so groups without an exact match keep their
  // order: " team " moves a group with the label "Team" to the front.
  const isNamed = ({ items }: { items: PaletteItem[] }) =>
    items.some(({ label }) => label.toLowerCase() === query.trim().toLowerCase())
  const goTo = {
    heading: t('palette.goTo', 'Go to'),
    items: places.slice(0, most).map(closing),
  }
  // Decides where the pages stand: before the records if one is meant, otherwise after the
  // actions. The two spreads below use opposite conditions, so the group appears exactly once.
  const isPageMeant = places.some((place) => isMeant(place, query))
  return (
    <>
      <PaletteOffers value={palette}>
        <FeatureParts place="palette" recordId="" isQuiet />
      </PaletteOffers>
      <CommandPalette
        label={t('palette.label', 'Search or jump to')}
        query={query}
        onQueryChange={setQuery}
        onClose={onClose}
        isSearching={records.isSearching}
        problem={records.isFailed ? t('palette.failed', 'You cannot search records offline') : undefined}
        groups={[
          ...(isPageMeant ? [goTo] : []),
          {
            heading: t('palette.records', 'Records'),
            items: records.found.filter((record) => !isOffered(record)).map(closing),
          },
          { heading: t('palette.colleagues', 'Colleagues'), items: colleagues.map(closing) },
          ...(query.trim() ? offered : []),
          {
            heading: t('palette.actions', 'Actions'),
            items: searchByWords(actions, query).slice(0, most).map(closing),
          },
          ...(isPageMeant ? [] : [goTo]),
          {
            heading: t('apps.off', 'Not switched on'),
            items: query.trim() ? missing.slice(0, 4).map(closing) : [],
          },
          ...(query.trim() ? [] : offered),
          // Whoever types the whole name of a page or a colleague means that one.
        ].toSorted((one, other) => Number(isNamed(other)) - Number(isNamed(one)))}
      />
    </>
  )
}

type FoundRecord = RecentRecord & { detail?: string }
/**
 * What the hooks below return. It has no onSelect, so an item must pass through closing before the
 * palette can use it.
 */
type Found = Omit<PaletteItem, 'onSelect'> & { keywords?: string; href?: string; run?: () => void }

function useRecords(query: string) {
  const { t } = useTranslation()
  const { records } = useAllFeatures()
  const workspaceId = useWorkspaceId()
  // Read once when the palette opens, so the list does not shift while it is in view.
  const [recent] = useState(() => recentRecords(workspaceId))
  // The settled text may lag behind the typing, and the search uses this one, not the raw query.
  const text = useSettled(query.trim())
  const search = useQuery(recordSearchQuery(workspaceId, text))
  const shown: FoundRecord[] = text === '' ? recent : (search.data ?? [])
  const found = shown.flatMap((record): Found[] => {
    // The kind decides icon, note and address. Records of a kind that no feature describes with
    // both a label and an icon are dropped.
    const known = records.find(({ kind }) => kind === record.kind)
    if (!known?.label || !known.icon) return []
    return [
      {
        id: record.id,
        label: record.name,
        detail: record.detail,
        note: t(known.label.key, known.label.english),
        icon: known.icon,
        href: known.href(record.id),
      },
    ]
  })
  // Paused means that the query waits for the network, hence the offline message. While the text
  // still lags, as with "nor" settled and "nord" typed, it already counts as searching.
  return { found, isFailed: search.isError || search.isPaused, isSearching: search.isFetching || text !== query.trim() }
}

/** What the page in view can do, then what features offer, then new records. */
function useActions(): Found[] {
  const { t } = useTranslation()
  const { actions, create } = useAllFeatures()
  const begin = useBeginRecord()
  const visibility = useNavVisibility()
  // The function itself is passed, so React calls it for the first render only and the actions
  // stay those of the page from which the palette was opened.
  const [pageActions] = useState(currentPageActions)
  // A feature's run resolves to a function that is called in turn. Actions and new records are
  // filtered by what the person may see; those of the page are taken as they are.
  return [
    ...pageActions.map(({ label, icon, shortcut, onSelect }) => ({
      id: `page ${label}`,
      label,
      icon,
      note: shortcut && shortcutText(shortcut),
      run: onSelect,
    })),
    ...actions
      .filter((action) => isNavItemVisible(action, visibility))
      .map(({ label, icon, href, run }) => ({
        id: label.key,
        label: t(label.key, label.english),
        icon,
        href,
        run: run && (() => void run().then((start) => start())),
      })),
    ...create
      .filter((entry) => isNavItemVisible(entry, visibility))
      .map((entry) => ({
        id: entry.href,
        label: t(entry.action.key, entry.action.english),
        icon: entry.icon,
        run: () => begin(entry),
      })),
  ]
}

/** Colleagues come by their names only; there may be hundreds. */
function useColleagues(query: string, onPerson: Props['onPerson']): Found[] {
  // The hook has to stand before the return for an empty query, or the number of hooks would
  // change with the typing.
  const { members } = useWorkspaceMembers()
  if (!query.trim()) return []
  const people = members.map(({ user_id: id, display_name: label, profile }) => ({
    id,
    label,
    note: profile?.job_title ?? undefined,
    icon: UserRound,
    run: () => onPerson({ id, name: label }),
  }))
  // At most four, whatever the limit for other groups.
  return searchByWords(people, query).slice(0, 4)
}

/** What else stands in the menu of one's own account. */
function useOwnChoices(): Found[] {
  const { t } = useTranslation('nav')
  const { chooseTheme } = useTheme()
  const signOut = useSignOut()
  const themes = [
    { value: 'system' as const, icon: Monitor, label: t('themeSystem', 'Same as device') },
    { value: 'light' as const, icon: Sun, label: t('themeLight', 'Light') },
    { value: 'dark' as const, icon: Moon, label: t('themeDark', 'Dark') },
  ]
  // The prefixes keep ids apart, as in "theme dark" and "language en", and the note tells what a
  // bare label such as "Dark" belongs to.
  return [
    ...themes.map(({ value, icon, label }) => ({
      id: `theme ${value}`,
      label,
      note: t('theme', 'Theme'),
      icon,
      run: () => chooseTheme(value),
    })),
    ...['en', ...availableLanguages()].map((code) => ({
      id: `language ${code}`,
      label: languageName(code),
      note: t('language', 'Language'),
      icon: Languages,
      run: () => void switchLanguage(code),
    })),
    { id: 'sign out', label: t('signOut', 'Sign out'), icon: LogOut, run: () => void signOut() },
  ]
}

/**
 * The palette shows these only once something is typed, four at most. Choosing one hands the whole
 * app to onApp and does not navigate.
 */
function useAppsThatAreOff(onApp: Props['onApp']): Found[] {
  return useMissingApps(useAllFeatures()).map((app) => ({
    id: `app ${app.id}`,
    label: app.name,
    detail: app.description ?? undefined,
    icon: LayoutGrid,
    run: () => onApp(app),
  }))
}

/** All pages that the person may open, also those that no panel shows. */
function usePlaces(): Found[] {
  const { t } = useTranslation('places')
  const { sections } = useNavigationSections()
  // Flattens sections, groups and entries in navigation order. Entries that open the catch-up are
  // left out, and so are those without an icon.
  return sections.flatMap((section) =>
    section.groups.flatMap((group) =>
      group.items
        .filter((entry) => !entry.opensCatchUp)
        .flatMap(({ href, icon, label, keywords: words }) => {
          // The section's name tells apart pages with similar labels.
          const note = t(section.label.key, section.label.english)
          const keywords = words && t(words.key, words.english)
          return icon ? [{ id: href, label: t(label.key, label.english), note, keywords, icon, href }] : []
        }),
    ),
  )
}
