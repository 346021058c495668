import { useUserId } from '~/packages/core/identity/useUserId'
import type { ItemRights } from '~/packages/core/people/groups'
import { useFolderRights } from '~/packages/core/people/useFolderRights'
import { allOrNothing, useGroupRights } from '~/packages/core/people/useGroupRights'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

type Placed = { folder_id?: string | null; user_id?: string | null; restrictions?: Json }

const groupsOf = ({ restrictions }: Placed): string[] => {
  const { visible_to_groups: groups } = jsonObject(restrictions)
  return Array.isArray(groups) ? groups.filter((id) => typeof id === 'string') : []
}

/**
 * Tells what the person may do with a file, or within a folder: where it is limited to groups by their role there, elsewhere by their right to
 * the library. What they brought is theirs.
 */
export function useLibraryRights(): (thing: Placed) => ItemRights {
  const userId = useUserId()
  const canEdit = useModuleAccess().canAccess('assets', 'contribute')
  const folderRights = useFolderRights()
  const groupRights = useGroupRights()
  return (thing) => {
    const groups = groupsOf(thing)
    const limits = [folderRights(thing.folder_id), groups.length > 0 ? groupRights(groups) : undefined]
    const given = limits.filter((one) => one !== undefined)
    if (given.length === 0) return allOrNothing(canEdit)
    const may = (act: keyof ItemRights) => thing.user_id === userId || given.every((one) => one[act])
    return {
      canEdit: may('canEdit'),
      canDelete: may('canDelete'),
      canMove: may('canMove'),
      canArchive: may('canArchive'),
    }
  }
}
