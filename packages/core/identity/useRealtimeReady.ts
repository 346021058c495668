import { useAuthUser } from './useAuthUser'

/** True once the page may open realtime channels: they are for people whom the backend knows. */
export function useRealtimeReady(): boolean {
  return useAuthUser().isAuthenticated
}
