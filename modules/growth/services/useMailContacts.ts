import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { contactName } from '~/modules/growth/services/contact'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { backendClient } from '~/packages/db/backendClient'
import { literal } from '~/shared/records/filters'
import { useSettledText } from '~/shared/records/useSettledText'
import type { MailContact } from '~/shared/writing/composer/composedMail'

const noContacts: MailContact[] = []

/** Colleagues, and the contacts that fit what is being typed. */
export function useMailContacts(workspaceId: string) {
  const { members } = useWorkspaceMembers()
  const { canAccess } = useModuleAccess()
  const [text, setText] = useState('')
  const typing = useSettledText(text, setText)
  const { data: contacts = noContacts } = useQuery({
    queryKey: ['mail-contacts', workspaceId, text],
    enabled: text.length > 1 && canAccess('crm', 'view'),
    placeholderData: keepPreviousData,
    queryFn: async ({ signal }) => {
      let found = backendClient
        .from('hub_contacts')
        .select('id, first_name, last_name, email, phone, avatar_url')
        .eq('workspace_id', workspaceId)
        .is('deleted_at', null)
        .like('email', '%@%')
      for (const word of text.split(/\s+/)) found = found.ilike('search_text', `%${literal(word)}%`)
      const { data } = await found.limit(8).abortSignal(signal).throwOnError()
      return data.map((contact) => ({
        email: contact.email ?? '',
        name: contactName(contact),
        url: contact.avatar_url,
      }))
    },
  })
  const colleagues = members
    .filter(({ email }) => email)
    .map(({ email, display_name, avatar_url }) => ({ email, name: display_name, url: avatar_url }))
  return { contacts: [...colleagues, ...contacts], search: typing.onChange }
}
