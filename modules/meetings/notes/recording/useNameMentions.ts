import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { possibleNames } from './mentions'

export type NameMention = { id: string; name: string }

/** Contacts who are named in what is said, each offered once. */
export function useNameMentions(committedTranscripts: readonly { text: string }[], enabled: boolean) {
  const workspaceId = useWorkspaceId()
  const [done, setDone] = useState<readonly string[]>([])
  const [savingId, setSavingId] = useState<string>()
  const names = enabled ? possibleNames(committedTranscripts.map(({ text }) => text).join(' ')).slice(-40) : []
  const { data = [] } = useQuery({
    queryKey: ['notetaker-mentions', workspaceId, names],
    queryFn: async ({ signal }): Promise<NameMention[]> => {
      const { data: found } = await backendClient
        .from('hub_contacts')
        .select('id, full_name')
        .eq('workspace_id', workspaceId)
        .is('deleted_at', null)
        .in('full_name', names)
        .limit(12)
        .abortSignal(signal)
        .throwOnError()
      return found.map((contact) => ({ id: contact.id, name: contact.full_name ?? '' }))
    },
    enabled: names.length > 0,
    placeholderData: (before) => before,
  })
  const dismiss = (id: string) => setDone((before) => [...before, id])
  return {
    mentions: data.filter(({ id }) => !done.includes(id)),
    savingId,
    dismiss,
    /** Keeps a note with the contact. */
    async saveNote(id: string, content: string): Promise<void> {
      setSavingId(id)
      try {
        await backendClient
          .from('hub_crm_notes')
          .insert({ workspace_id: workspaceId, contact_id: id, content })
          .throwOnError()
        dismiss(id)
      } finally {
        setSavingId(undefined)
      }
    },
  }
}
