import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { whenRealtime } from '~/packages/db/realtime'
import { showToast } from '~/shared/ui/showToast'
import {
  requestOfAgreement,
  requestOfDeal,
  requestOfEnvelope,
  type AgreementRow,
  type CompletedEnvelope,
  type WonDeal,
} from './autoInvoices'
import { invoiceQueries } from './invoicesData'
import { createSourceDraftInvoice, type DraftInvoiceRequest } from './sourceInvoices'

/** Drafts invoices from what is won and signed. Several windows may hear of the same: one of them makes the draft and tells of it. */
export function useAutoInvoiceListener(): void {
  const { t } = useTranslation('finance')
  const queryClient = useQueryClient()
  const draft = useEffectEvent(
    async (request: DraftInvoiceRequest | undefined, kind: string, say: (number: string) => string) => {
      if (!request) return
      try {
        const { ok, alreadyExisted, invoiceNumber = '' } = await createSourceDraftInvoice(request)
        if (!ok || alreadyExisted) return
        for (const name of invoiceQueries) void queryClient.invalidateQueries({ queryKey: [name] })
        showToast({ title: say(invoiceNumber) })
      } catch (error) {
        console.error(`[auto-invoice] ${kind} handler failed:`, error)
      }
    },
  )
  const hearDeal = useEffectEvent((event: Event) => {
    const request = requestOfDeal((event as CustomEvent<WonDeal>).detail)
    void draft(request, 'deal-won', (number) =>
      t('sales.fromDeal', 'Draft invoice {{number}} created from won deal.', { number }),
    )
  })
  const hearEnvelope = useEffectEvent((event: Event) => {
    const request = requestOfEnvelope((event as CustomEvent<CompletedEnvelope>).detail)
    void draft(request, 'envelope-completed', (number) =>
      t('sales.fromEnvelope', 'Draft invoice {{number}} created from signed envelope.', { number }),
    )
  })
  const hearAgreement = useEffectEvent((row: AgreementRow) =>
    draft(requestOfAgreement(row), 'agreement-completed', (number) =>
      t('sales.fromAgreement', 'Draft invoice {{number}} created from signed agreement.', { number }),
    ),
  )
  useEffect(() => {
    const [onDeal, onEnvelope] = [(event: Event) => hearDeal(event), (event: Event) => hearEnvelope(event)]
    window.addEventListener('zorvex:deal-won', onDeal)
    window.addEventListener('zorvex:envelope-completed', onEnvelope)
    const end = whenRealtime(() => {
      const rows = { event: 'UPDATE', schema: 'public', table: 'inkvalor_agreement_instances' } as const
      const channel = backendClient
        .channel('auto-invoice-agreement-instances', { config: { private: true } })
        .on<AgreementRow>('postgres_changes', rows, ({ new: row }) => void hearAgreement(row))
        .subscribe()
      return () => void backendClient.removeChannel(channel)
    })
    return () => {
      window.removeEventListener('zorvex:deal-won', onDeal)
      window.removeEventListener('zorvex:envelope-completed', onEnvelope)
      end()
    }
  }, [])
}
