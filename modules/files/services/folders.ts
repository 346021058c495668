import type { Database } from '~/packages/db/database.types'

export type LibraryFolder = Pick<
  Database['public']['Tables']['folders']['Row'],
  'id' | 'name' | 'color' | 'parent_id' | 'is_personal' | 'is_restricted' | 'restrictions' | 'user_id'
>

type Placed = Pick<LibraryFolder, 'id' | 'parent_id'>

/** The way from the top to a folder, the folder last. */
export function folderPath<Folder extends Placed>(folders: Folder[], id: string | undefined): Folder[] {
  const known = new Map(folders.map((folder) => [folder.id, folder]))
  const path: Folder[] = []
  for (let at = known.get(id ?? ''); at && !path.includes(at); at = known.get(at.parent_id ?? '')) path.unshift(at)
  return path
}

/** How many files each folder holds, with all that lies below it. */
export function totalCounts(folders: Placed[], counts: Record<string, number>): Map<string, number> {
  const totals = new Map<string, number>()
  for (const { id } of folders)
    for (const above of folderPath(folders, id)) totals.set(above.id, (totals.get(above.id) ?? 0) + (counts[id] ?? 0))
  return totals
}

/** Colours of folders by the names that they are stored with. */
export const folderColors = ['blue', 'teal', 'green', 'amber', 'orange', 'red', 'pink', 'purple'] as const

const colorClasses: Record<string, string> = {
  blue: 'text-blue',
  teal: 'text-teal',
  green: 'text-green',
  amber: 'text-amber',
  orange: 'text-orange',
  red: 'text-red',
  pink: 'text-pink',
  purple: 'text-purple',
}
export const folderColorClass = (color: string | null): string => colorClasses[color ?? ''] ?? 'text-subtle-foreground'
