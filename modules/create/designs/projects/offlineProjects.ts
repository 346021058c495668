import { readListState } from '~/shared/records/recordList'
import { projectList } from './projects'
import { projectsPageQuery } from './projectsData'

/** The list as it opens, for the person who downloads it. */
export const offlineProjectsQuery = (workspaceId: string) =>
  projectsPageQuery(workspaceId, readListState(projectList, new URLSearchParams()))
