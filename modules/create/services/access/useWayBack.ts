import { useSearchParams } from 'react-router'
import { returnAddress } from '~/packages/core/hosts/returnAddress'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { pageLeft } from '~/shared/nav/pageLeft'

/**
 * Where the way back from an editor leads: as its address says, else to the page that this tab showed before, else to all
 * projects. People with whom single ones are shared have no list of them.
 */
export function useWayBack(): string {
  const [search] = useSearchParams()
  const workspaceId = useWorkspaceId()
  const hasList = useModuleAccess().canAccess('create', 'view')
  const back = search.get('back')
  const asked = back === null ? pageLeft(workspaceId) : returnAddress(back, location.origin)
  // What was begun on the page Start stands among all projects from then on.
  const isBegun = back === null && asked === '/create'
  return (!isBegun && asked) || (hasList ? '/create/projects' : '/home')
}
