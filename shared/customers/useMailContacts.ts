import { keepPreviousData, queryOptions, useQuery } from '@tanstack/react-query'
import { useMemo, useState } from 'react'
import { isEmail } from '~/packages/core/people/isEmail'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { backendClient } from '~/packages/db/backendClient'
import type { MailContact } from '~/shared/writing/composer/composedMail'

const nobody: MailContact[] = []
/** They are there before anything is typed, so that most people are offered with the first letter. */
const known = 200
const offered = 12

const recipientsQuery = (workspaceId: string, text: string) =>
  queryOptions({
    queryKey: ['mail-recipients', workspaceId, text],
    queryFn: async ({ signal }): Promise<MailContact[]> => {
      const asked = { p_workspace_id: workspaceId, p_text: text, p_limit: text ? offered : known }
      const { data } = await backendClient
        .rpc('find_recipients', asked, { get: true })
        .abortSignal(signal)
        .throwOnError()
      // Colleagues are found by the address with which they sign in, too, and offered with that of their mailbox.
      const foundBy = isEmail(text.trim()) ? text : undefined
      return data.map(({ email, name, avatar_url, members }) => ({ email, name, url: avatar_url, members, foundBy }))
    },
    staleTime: 60_000,
  })

/** Contacts, colleagues and customers who fit what is being typed, each address once and the most recent first. */
export function useMailContacts(workspaceId: string) {
  const { members } = useWorkspaceMembers()
  const [text, setText] = useState('')
  const { data: recent } = useQuery(recipientsQuery(workspaceId, ''))
  const { data: found = nobody } = useQuery({
    ...recipientsQuery(workspaceId, text),
    enabled: text !== '',
    placeholderData: keepPreviousData,
  })
  const contacts = useMemo(() => {
    // Colleagues are known without a connection, too, if only by the address with which they sign in.
    const colleagues = members
      .filter(({ email }) => email)
      .map(({ email, display_name, avatar_url }) => ({ email, name: display_name, url: avatar_url }))
    const all = [...found, ...(recent ?? colleagues)].map((one) => [one.email.toLowerCase() || one.name, one] as const)
    const once = new Map<string, MailContact>()
    for (const [key, one] of all) if (!once.has(key)) once.set(key, one)
    return [...once.values()]
  }, [found, recent, members])
  return { contacts, search: setText }
}
