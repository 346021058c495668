import { useQuery } from '@tanstack/react-query'
import { profileQuery } from './profilesData'

/** A person as colleagues see them; null for somebody unknown. */
export function useProfile(userId: string | undefined) {
  const { data = null, isPending, refetch } = useQuery({ ...profileQuery(userId ?? ''), enabled: Boolean(userId) })
  return { profile: data, isLoading: isPending && Boolean(userId), refetch }
}
