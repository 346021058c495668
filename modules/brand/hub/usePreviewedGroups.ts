import { folderPath } from '~/modules/files/services/folders'
import { useGroupFilter } from '~/packages/core/people/useUserGroups'
import { readSupportViewSession } from '~/packages/core/workspace/supportView'
import type { HubFolder } from './hubData'

/**
 * The groups of the member as whom an administrator looks at the brand. The database shows them everything all the same, so
 * the page leaves out what is for others. Undefined for everybody else, who gets only what is for them.
 */
export function usePreviewedGroups(): string[] | undefined {
  const { effectiveGroupIds } = useGroupFilter()
  return readSupportViewSession()?.initiatorType === 'workspace_admin' ? effectiveGroupIds : undefined
}

/** The folders that somebody in these groups sees: none below one that is for others. */
export const foldersFor = (all: HubFolder[], groups: string[] | undefined): HubFolder[] =>
  groups ? all.filter(({ id }) => folderPath(all, id).every((folder) => isForGroups(folder.groups, groups))) : all

/** Whether something for certain groups is for somebody who is in these. */
export const isForGroups = (audience: string[], groups: string[] | undefined): boolean =>
  !groups || audience.length === 0 || audience.some((id) => groups.includes(id))
