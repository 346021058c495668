/*
 * Joins the app catalogue from the backend with the navigation entries of the program into one
 * list of sections. Entries find their app by `appId`, not by section, and those without a known
 * app are kept as orphans of their own section.
 */
import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { appIcon } from '~/shared/apps/appIcons'
import { useAppWords } from '~/shared/apps/useAppWords'
import { useAllFeatures } from '~/shared/nav/featureContext'
import { navItemId } from '~/shared/nav/navItems'
import { sections } from '~/shared/nav/sections'
import type { AppSection, MenuItem } from './apps'
import { catalogueQuery } from './appsData'

/** All apps in their sections, each with the entries that it brings to the navigation. */
export function useAppCatalogue(): AppSection[] {
  const { t } = useTranslation('admin')
  const { data: apps = [] } = useQuery(catalogueQuery)
  const wordsOf = useAppWords()
  const { navigation } = useAllFeatures()
  const entries = navigation.filter(({ section }) => section !== 'platform' && section !== 'settings')
  const itemOf = (entry: (typeof entries)[number]): MenuItem => ({
    id: navItemId(entry),
    href: entry.href,
    label: t(entry.label.key, entry.label.english),
  })
  // Until the catalogue has loaded this is empty, and every remaining entry counts as an orphan.
  const known = new Set(apps.map(({ id }) => id))
  const titles = new Map<string, string>(sections.map(({ id, label }) => [id, t(label.key, label.english)]))
  titles.set('work', t('apps.work', 'Work'))
  // A set keeps the first occurrence, so sections follow the order of the apps, then come those
  // that only entries name. App categories hr, null, hr with entry sections work, crm give hr,
  // work, crm.
  const categories = [
    ...new Set([...apps.map(({ category }) => category ?? 'work'), ...entries.map((one) => one.section)]),
  ]
  return categories.map((id) => ({
    id,
    title: titles.get(id) ?? id,
    apps: apps
      .filter(({ category }) => (category ?? 'work') === id)
      .map((app) => {
        const { name, description } = wordsOf(app)
        return {
          id: app.id,
          name,
          description: description ?? '',
          icon: appIcon(app.icon),
          navItems: entries.filter(({ appId }) => appId === app.id).map(itemOf),
        }
      }),
    orphanNavItems: entries.filter((one) => one.section === id && !known.has(one.appId ?? '')).map(itemOf),
  }))
}
