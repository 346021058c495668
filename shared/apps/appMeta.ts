import type { LucideIcon } from 'lucide-react'
import { appDisplayName } from './appDisplayName'
import { appIcon } from './appIcons'

/** A row of the catalogue of apps. */
export type AppRow = {
  id: string
  master_slug: string | null
  name: string | null
  icon: string | null
  category: string | null
  is_beta?: boolean | null
  readiness?: string | null
}

export type AppMeta = {
  label: string
  icon: LucideIcon
  isBeta: boolean
  category: string | null
  readiness: string | null
}

export const idOf = ({ master_slug, id }: AppRow) => master_slug || id

/** One row for each app, in the order of the catalogue: one that stands there by an older id as well comes once. */
export function dedupeAppsBySlug<App extends AppRow>(apps: App[] | null | undefined, prefersOlder = false): App[] {
  const all = apps ?? []
  const isOlder = (app: App) => app.id !== idOf(app)
  const isUsable = (app: App | undefined) => Boolean(app?.name)
  return [...new Set(all.map(idOf))].flatMap((slug) => {
    const same = all.filter((app) => idOf(app) === slug)
    const wanted = same.find((app) => isOlder(app) === prefersOlder)
    const other = same.find((app) => isOlder(app) !== prefersOlder)
    return (isUsable(wanted) ? wanted : isUsable(other) ? other : wanted) ?? same[0] ?? []
  })
}

/** Each app by its name of today, and by an older id where that names no other. */
export function appMetaOf(rows: AppRow[]): Map<string, AppMeta> {
  const byId = new Map<string, AppMeta>()
  const metaOf = (row: AppRow): AppMeta => {
    const { name, icon, is_beta = null, category, readiness = null } = row
    return {
      label: name || appDisplayName(idOf(row)),
      icon: appIcon(icon),
      isBeta: is_beta === true,
      category,
      readiness,
    }
  }
  for (const row of dedupeAppsBySlug(rows)) byId.set(idOf(row), metaOf(row))
  for (const row of rows) if (!byId.has(row.id)) byId.set(row.id, metaOf(row))
  return byId
}
