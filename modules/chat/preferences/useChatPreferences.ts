import { useQueryClient } from '@tanstack/react-query'
import { useMemo } from 'react'
import { profileQuery } from '~/packages/core/people/profilesData'
import { useProfile } from '~/packages/core/people/useProfile'
import { useUserId } from '~/packages/core/identity/useUserId'
import { backendClient } from '~/packages/db/backendClient'
import { showFailure } from '~/shared/notices/showFailure'
import { type ChatPreferences, readPreferences } from './chatPreferences'

type Changes = { [Part in keyof ChatPreferences]?: Partial<ChatPreferences[Part]> }

/** What the person has chosen for the chat. A change shows at once; it is told whether it was stored. */
export function useChatPreferences() {
  const queryClient = useQueryClient()
  const userId = useUserId()
  const { profile, isLoading } = useProfile(userId)
  const stored = profile?.chat_preferences
  const preferences = useMemo(() => readPreferences(stored), [stored])
  const updatePreferences = async (changes: Changes): Promise<boolean> => {
    const { queryKey } = profileQuery(userId)
    const merged = Object.fromEntries(
      Object.entries(changes).map(([part, values]) => [part, { ...preferences[part as keyof Changes], ...values }]),
    )
    const show = (value: typeof stored) =>
      queryClient.setQueryData(queryKey, (now) => now && { ...now, chat_preferences: value ?? null })
    show({ ...Object(stored ?? {}), ...merged })
    try {
      await backendClient.rpc('set_chat_preferences', { p_changes: merged }).throwOnError()
      return true
    } catch (error) {
      show(stored)
      showFailure(error)
      return false
    }
  }
  return { preferences, updatePreferences, isLoading }
}
