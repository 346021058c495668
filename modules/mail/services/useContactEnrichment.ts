import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef } from 'react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'

/** A message that came in, as far as it says who wrote it. */
export type Received = { from_name: string | null; from_address: string | null; received_at: string | null }

const ENRICH_DELAY_MS = 1500

/** Contacts learn names, companies and times from what has come to a mailbox, once each time that it is chosen. */
export function useContactEnrichment(mailboxId: string, messages: Received[]) {
  const queryClient = useQueryClient()
  const [workspaceId, userId] = [useWorkspaceId(), useUserId()]
  const done = useRef('')
  const isReady = Boolean(mailboxId && workspaceId && userId && messages.length > 0)
  const enrich = useEffectEvent(async () => {
    if (done.current === mailboxId) return
    done.current = mailboxId
    const { enrichContactsFrom } = await import('~/modules/mail/contacts/enrichContactsFrom')
    if ((await enrichContactsFrom(messages, workspaceId, userId)) === 0) return
    await Promise.all(
      ['mail-contacts', 'mail-recipients'].map((name) => queryClient.invalidateQueries({ queryKey: [name] })),
    )
  })
  useEffect(() => {
    if (!isReady) return undefined
    // Nobody waits for it: what fails is tried again with the next visit.
    const timer = setTimeout(() => void enrich().catch(() => undefined), ENRICH_DELAY_MS)
    return () => clearTimeout(timer)
  }, [mailboxId, isReady])
}
