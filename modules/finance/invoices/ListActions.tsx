import { useMutation } from '@tanstack/react-query'
import { Download, Plus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { SellHubCreateAction } from '~/shared/customers/SellHubCreateAction'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { ListState } from '~/shared/records/recordList'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { IconButton } from '~/shared/ui/IconButton'
import { useToday } from '~/shared/ui/useToday'
import { useSalesPlace, type SalesKind } from './place'
import { useInvoiceRights } from './useInvoiceRights'

/** "New Invoice" or "New Quote", for whoever may write one. */
export function NewDocument({ kind }: { kind: SalesKind }) {
  const { t } = useTranslation('sales')
  const navigate = useNavigate()
  const { editorOf } = useSalesPlace()
  const { canEdit } = useInvoiceRights()
  if (kind === 'invoice') return <SellHubCreateAction tab="invoices" onCreate={() => void navigate(editorOf(kind))} />
  return (
    canEdit && (
      <HeaderButton
        icon={Plus}
        label={t('quotes.newTitle', 'New Quote')}
        onClick={() => void navigate(editorOf(kind))}
      />
    )
  )
}

type Props = { kind: SalesKind; state: ListState; seller: string | null }

/** Takes what a list shows along as a table. */
export function ExportDocuments({ kind, state, seller }: Props) {
  const { t } = useTranslation('finance')
  const workspaceId = useWorkspaceId()
  const today = useToday()
  const save = useMutation({
    mutationFn: async () => {
      const { exportDocuments } = await import('./exportDocuments')
      await exportDocuments(kind, { workspaceId, today, state, seller }, t)
    },
    meta: { failureTitle: t('sales.notExported', 'The list could not be exported') },
  })
  return (
    <IconButton
      icon={Download}
      label={t('sales.exportCsv', 'Export CSV')}
      disabled={save.isPending}
      onClick={() => save.mutate()}
    />
  )
}
