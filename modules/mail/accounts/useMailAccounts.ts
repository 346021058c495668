import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { mailAccountsQuery } from './accountsData'

export const useMailAccounts = () => useQuery(mailAccountsQuery(useWorkspaceId()))
