/*
 * Reads the groups of the current workspace through a shared query and gives an empty list until
 * data is there.
 */
import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { teamGroupsQuery, type TeamGroup } from './groupsData'

/**
 * One constant array, so callers get the same reference on every render without data; a fresh []
 * would re-run effects and memos that depend on it.
 */
const none: TeamGroup[] = []

export const useTeamGroups = (): TeamGroup[] => useQuery(teamGroupsQuery(useWorkspaceId())).data ?? none
