import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent } from 'react'
import { languageToBe, textsHere } from '~/packages/core/languages/loadLanguage'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { showToast } from '~/shared/ui/showToast'
import type { SourceTrigger } from './sourceInvoices'

type Told = { deal?: { id?: string }; envelope?: { id: string; linkedEntityId?: string | null } }

/** Tells of the drafts that came with what this person has won, or had signed. The backend has made them. */
export function useAutoInvoiceListener(): void {
  const { t } = useTranslation('finance')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const tell = useEffectEvent(async (cause: SourceTrigger, sourceId: string | undefined) => {
    if (!sourceId) return
    const [{ invoiceQueries }, { readSourceInvoice }] = await Promise.all([
      import('./invoicesData'),
      import('./sourceInvoices'),
    ])
    const draft = await readSourceInvoice(workspaceId, sourceId).catch(() => null)
    // A deal may be billed already by what its customer accepted.
    if (draft?.status !== 'draft' || draft.created_by !== userId || draft.cause !== cause) return
    for (const name of invoiceQueries) void queryClient.invalidateQueries({ queryKey: [name] })
    const number = draft.invoice_number ?? ''
    await textsHere(languageToBe(), 'finance')
    showToast({
      title:
        cause === 'deal_won'
          ? t('sales.fromDeal', 'Draft invoice {{number}} created from won deal.', { number })
          : t('sales.fromEnvelope', 'Draft invoice {{number}} created from signed envelope.', { number }),
    })
  })
  useEffect(() => {
    const toldBy = (event: Event) => (event as CustomEvent<Told>).detail
    const onDeal = (event: Event) => void tell('deal_won', toldBy(event).deal?.id)
    const onEnvelope = (event: Event) => {
      const { envelope } = toldBy(event)
      void tell('envelope_completed', envelope?.linkedEntityId ?? envelope?.id)
    }
    window.addEventListener('zorvex:deal-won', onDeal)
    window.addEventListener('zorvex:envelope-completed', onEnvelope)
    return () => {
      window.removeEventListener('zorvex:deal-won', onDeal)
      window.removeEventListener('zorvex:envelope-completed', onEnvelope)
    }
  }, [])
}
