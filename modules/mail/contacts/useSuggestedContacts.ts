import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useMemo, useRef } from 'react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ownMailboxesQuery } from '~/shared/signatures/signaturesData'
import {
  contactEnrichmentPatch,
  parseAddressList,
  sendersOf,
  suggestContacts,
  type Correspondence,
  type MailContactRow,
} from './mailContacts'
import { contactsOf, correspondenceQuery, enrichContacts, type Enrichment } from './mailContactsData'

const ENRICH_DELAY_MS = 800
const ENRICH_MAX_UPDATES = 500

type KnownContact = Pick<MailContactRow, 'id' | 'created_by' | 'name' | 'email' | 'company' | 'last_contacted'>

const addressesIn = (messages: Correspondence[]) => [
  ...new Set(
    messages.flatMap(({ from_address, to_addresses, cc_addresses }) =>
      [from_address ?? '', ...[to_addresses, cc_addresses].flatMap(parseAddressList).map(({ email }) => email)]
        .map((email) => email.trim().toLowerCase())
        .filter(Boolean),
    ),
  ),
]

/** Whom the person deals with by mail and has not in their contacts. On the way contacts learn what their mail tells. */
export function useSuggestedContacts(onEnriched: () => void) {
  const workspaceId = useWorkspaceId()
  const { members } = useWorkspaceMembers()
  const { data: mailboxes } = useQuery({ ...ownMailboxesQuery(workspaceId), enabled: workspaceId !== '' })
  const mailboxId = mailboxes?.[0]?.id ?? ''
  const mail = useQuery(correspondenceQuery(mailboxId))
  const contacts = useQuery({
    queryKey: ['mail-contacts', workspaceId, 'in mail', mailboxId, mail.dataUpdatedAt],
    queryFn: () => contactsOf(workspaceId, addressesIn(mail.data ?? [])),
    enabled: mail.data !== undefined,
  })
  useContactEnrichment(mailboxId, mail.data, contacts.data, onEnriched)
  const suggestions = useMemo(() => {
    if (!mail.data || !contacts.data) return undefined
    const known = [
      ...contacts.data.map(({ email }) => email),
      ...(mailboxes ?? []).map(({ email_address }) => email_address),
      ...members.map(({ email }) => email),
    ]
    return suggestContacts(mail.data, known)
  }, [mail.data, contacts.data, mailboxes, members])
  return { suggestions, hasMailbox: mailboxes === undefined || mailboxId !== '' }
}

/** Fills in names, companies and times from the latest mail: once for each mailbox, in one request. */
function useContactEnrichment(
  mailboxId: string,
  messages: Correspondence[] | undefined,
  contacts: KnownContact[] | undefined,
  onEnriched: () => void,
) {
  const userId = useUserId()
  const done = useRef('')
  const isReady = Boolean(mailboxId && messages?.length && contacts?.length)
  const enrich = useEffectEvent(async () => {
    if (done.current === mailboxId) return
    done.current = mailboxId
    const senders = sendersOf(messages ?? [])
    const changes = (contacts ?? []).flatMap((contact): Enrichment[] => {
      const facts = senders.get(contact.email)
      if (!facts || contact.created_by !== userId) return []
      const patch = contactEnrichmentPatch(contact, facts)
      return Object.keys(patch).length > 0 ? [{ ...patch, id: contact.id }] : []
    })
    if (changes.length > 0 && (await enrichContacts(changes.slice(0, ENRICH_MAX_UPDATES))) > 0) onEnriched()
  })
  useEffect(() => {
    if (!isReady) return undefined
    // Nobody waits for it: what fails is tried again with the next visit.
    const timer = setTimeout(() => void enrich().catch(() => undefined), ENRICH_DELAY_MS)
    return () => clearTimeout(timer)
  }, [mailboxId, isReady])
}
