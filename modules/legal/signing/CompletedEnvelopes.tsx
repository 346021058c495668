import { useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { localText } from '~/packages/db/textStore'
import { completedEnvelopesQuery, type CompletedEnvelope } from './envelopesData'

const heardKey = (workspaceId: string) => `envelopes heard ${workspaceId}`
const word = (value: unknown) => (typeof value === 'string' && value ? value : null)

/** What other modules hear of an envelope that all have signed: enough to bill it, or nothing where it is about no money. */
export function completedDetail(workspaceId: string, { id, metadata, agreement }: CompletedEnvelope) {
  const facts = { ...metadata, ...agreement }
  const { total, invoice_items: items } = facts
  const linkedEntityId = word(facts.linked_entity_id) ?? word(facts.proposal_id) ?? word(facts.deal_id)
  const envelope = {
    id,
    linkedEntityId,
    contactId: word(facts.contact_id),
    companyId: word(facts.company_id),
    dealId: word(facts.deal_id),
    currency: word(facts.currency),
    total: typeof total === 'number' ? total : null,
    items: Array.isArray(items) ? items : null,
  }
  return linkedEntityId || envelope.total || envelope.items?.length ? { workspaceId, envelope } : undefined
}

/** Tells other modules of envelopes that all have signed, also of those that were completed while nobody was here. */
export function CompletedEnvelopes() {
  const workspaceId = useWorkspaceId()
  const { data } = useQuery(completedEnvelopesQuery(workspaceId))
  useEffect(() => {
    const heard = localText.get(heardKey(workspaceId)) ?? ''
    const fresh = data?.filter(({ completed_at }) => (completed_at ?? '') > heard) ?? []
    for (const envelope of fresh) {
      const detail = completedDetail(workspaceId, envelope)
      if (detail) window.dispatchEvent(new CustomEvent('zorvex:envelope-completed', { detail }))
    }
    const latest = fresh[0]?.completed_at
    if (latest) localText.set(heardKey(workspaceId), latest)
  }, [workspaceId, data])
  return null
}
