/*
 * Binds the start page's queries to the current workspace and, for personal lists, to the person
 * whose view is shown. Components call these hooks without passing any ids.
 */
import { useQuery } from '@tanstack/react-query'
import { dashboardStatsQuery } from '~/modules/files/services/libraryStats'
import { useUserId } from '~/packages/core/identity/useUserId'
import { readSupportViewSession } from '~/packages/core/workspace/supportView'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { myAssetsQuery, recentCollectionsQuery, sharedWithMeQuery } from './overviewData'

/** Whose lists are shown: one's own, or those of the member whom an administrator previews. */
function useEffectiveUserId(): string {
  const view = readSupportViewSession()
  const userId = useUserId()
  // The previewed member counts only in a session begun by a workspace administrator. Any other
  // session, none at all, or one without a user id falls back to the signed-in person.
  return (view?.initiatorType === 'workspace_admin' && view.userId) || userId
}

/**
 * Asks by workspace alone, so a preview of another member does not change these numbers.
 */
export const useDamDashboardStats = () => useQuery(dashboardStatsQuery(useWorkspaceId()))
export const useMyAssetsByStatus = (daysBack = 7) =>
  useQuery(myAssetsQuery(useWorkspaceId(), useEffectiveUserId(), daysBack))
export const useRecentCollections = (limit = 10) => useQuery(recentCollectionsQuery(useWorkspaceId(), limit))
/**
 * Goes by the effective person, as useMyAssetsByStatus does, so that both lists show the same
 * member in a preview.
 */
export const useSharedWithMe = (limit = 20) =>
  useQuery(sharedWithMeQuery(useWorkspaceId(), useEffectiveUserId(), limit))
