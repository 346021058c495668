import { useQueryClient } from '@tanstack/react-query'
import { useCallback } from 'react'
import { fetchProfiles } from './profilesData'

/** Looks up many people at once, from a cache that all screens share. */
export function useProfiles() {
  const queryClient = useQueryClient()
  return { fetchProfiles: useCallback((userIds: string[]) => fetchProfiles(queryClient, userIds), [queryClient]) }
}
