import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { type Profile, profileQuery } from '~/packages/core/people/profilesData'
import { backendClient } from '~/packages/db/backendClient'
import { whenRealtime } from '~/packages/db/realtime'

const rest = 300

/** Shows colleagues under the name, picture and status that they have just given themselves. */
export function useProfileRealtime() {
  const queryClient = useQueryClient()
  useEffect(() => {
    const timers = new Map<string, ReturnType<typeof setTimeout>>()
    const show = (profile: Profile) => {
      timers.delete(profile.user_id)
      queryClient.setQueryData(profileQuery(profile.user_id).queryKey, profile)
      for (const name of ['workspace-members', 'chat-statuses']) {
        void queryClient.invalidateQueries({ queryKey: [name] })
      }
      window.dispatchEvent(new CustomEvent('profile-updated', { detail: { userId: profile.user_id } }))
    }
    const stop = whenRealtime(() => {
      const channel = backendClient
        .channel(`profile-realtime-global-${crypto.randomUUID()}`, { config: { private: true } })
        .on<Profile>(
          'postgres_changes',
          { event: 'UPDATE', schema: 'public', table: 'profiles' },
          ({ new: profile }) => {
            clearTimeout(timers.get(profile.user_id))
            timers.set(
              profile.user_id,
              setTimeout(() => show(profile), rest),
            )
          },
        )
        .subscribe()
      return () => void backendClient.removeChannel(channel)
    })
    return () => {
      timers.forEach((timer) => clearTimeout(timer))
      stop()
    }
  }, [queryClient])
}
