import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { customRolesQuery, type CustomRole } from './customRolesData'

const none: CustomRole[] = []

export const useCustomRoles = (): CustomRole[] => useQuery(customRolesQuery(useWorkspaceId())).data ?? none
