import { useUserId } from '~/packages/core/identity/useUserId'
import type { ItemRights } from '~/packages/core/people/groups'
import { allOrNothing, useGroupRights } from '~/packages/core/people/useGroupRights'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import type { Project } from '~/shared/flow/projects/projectsData'

type Opened = Pick<Project, 'visibility' | 'created_by' | 'members' | 'groups'>

/** Tells what the person may do with a project and its tasks: by their right to projects, or by their role in its groups where only those let them in. */
export function useProjectRights(): (project: Opened | undefined) => ItemRights {
  const userId = useUserId()
  const canEdit = useModuleAccess().canAccess('projects', 'contribute')
  const rightsIn = useGroupRights()
  return (project) => {
    const comesByGroup =
      project?.visibility === 'private' &&
      project.created_by !== userId &&
      project.groups.length > 0 &&
      project.members.every(({ user_id }) => user_id !== userId)
    const given = comesByGroup ? rightsIn(project.groups.map(({ group_id }) => group_id)) : undefined
    return given ?? allOrNothing(canEdit)
  }
}
