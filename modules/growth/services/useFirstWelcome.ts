import { useQuery } from '@tanstack/react-query'
import { companyDetailsOf } from '~/packages/core/workspace/companyDetails'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { jsonObject } from '~/packages/db/jsonObject'
import { tabText } from '~/packages/db/textStore'
import { crmCountsQuery } from './useCrmCounts'

const seenKey = (workspaceId: string) => `zorvex:customers_welcome_seen:${workspaceId}`

/** Whoever leaves the wizard is not led back, also where nothing could be stored. */
export const noteWelcome = (workspaceId: string): boolean => tabText.set(seenKey(workspaceId), 'yes')

/**
 * Whether an administrator comes to Customers for the first time, while nobody is in there yet. Whoever signed up has just said
 * what it would ask; it is for workspaces that begin here, such as one that was brought over.
 */
export function useFirstWelcome(): boolean {
  const workspaceId = useWorkspaceId()
  const { currentWorkspace, isAdmin } = useCurrentWorkspace()
  const { openedAt, finishedAt } = jsonObject(currentWorkspace?.settings.customers_onboarding)
  const hasSignedUp =
    !currentWorkspace?.migrated_from_glimmora &&
    companyDetailsOf(currentWorkspace?.settings.company_details).legal_name !== ''
  const isNew =
    isAdmin &&
    currentWorkspace !== null &&
    !hasSignedUp &&
    !openedAt &&
    !finishedAt &&
    !tabText.get(seenKey(workspaceId))
  const { data } = useQuery({ ...crmCountsQuery(workspaceId), enabled: isNew && workspaceId !== '' })
  return isNew && data !== undefined && data.contacts + data.companies + data.deals === 0
}
