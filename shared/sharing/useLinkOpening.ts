import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { tabText } from '~/packages/db/textStore'

type Answer = { requires_password?: boolean; code?: string; grant?: string | null }

/** Asks for what a link opens. Who has typed its password is not asked again before the tab is closed. */
export async function openWithPassword<Opened extends Answer>(
  link: string,
  password: string | undefined,
  ask: (password?: string) => Promise<Opened>,
): Promise<Opened> {
  const key = `zorvex:link_grant:${link}`
  const answer = await ask(password ?? tabText.get(key) ?? undefined)
  if (answer.grant) tabText.set(key, answer.grant)
  if (!answer.requires_password || password) return answer
  // Sent again it would count as one more wrong password, and nobody has typed it now.
  tabText.remove(key)
  return { ...answer, code: undefined }
}

/** Opens a link for a visitor, and again with the password that somebody types. */
export function useLinkOpening<Opened>(queryKey: string[], open: (password?: string) => Promise<Opened>) {
  const [password, setPassword] = useState<string>()
  const queryClient = useQueryClient()
  const opening = useQuery({
    queryKey: [...queryKey, password],
    queryFn: () => open(password),
    staleTime: Infinity,
    gcTime: 0,
    // The prompt stays while a password is tried.
    placeholderData: (before) => before,
  })
  return {
    answer: opening.data,
    hasFailed: opening.isError,
    isOpening: opening.isFetching,
    enterPassword(typed: string) {
      if (typed === password) void opening.refetch()
      else setPassword(typed)
    },
    /** After a refusal: the link may have ended, or the proof of the password is too old. */
    openAgain: () => void queryClient.invalidateQueries({ queryKey }),
  }
}
