import { useQuery } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { profileQuery } from '~/packages/core/people/profilesData'

export const useOwnProfile = () => useQuery(profileQuery(useUserId()))
