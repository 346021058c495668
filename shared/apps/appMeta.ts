import type { LucideIcon } from 'lucide-react'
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

/** Each app by its name of today, and by an older id where that names no other. */
export function appMetaOf(rows: AppRow[]): Map<string, AppMeta> {
  const byId = new Map<string, AppMeta>()
  const entries = rows.map((row) => {
    const { name, icon, is_beta = null, category, readiness = null } = row
    return {
      row,
      meta: { label: name || idOf(row), icon: appIcon(icon), isBeta: is_beta === true, category, readiness },
    }
  })
  for (const { row, meta } of entries) byId.set(idOf(row), meta)
  for (const { row, meta } of entries) if (!byId.has(row.id)) byId.set(row.id, meta)
  return byId
}
