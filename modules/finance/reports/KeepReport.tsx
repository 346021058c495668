import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import type { DateRange } from '~/packages/core/reports/sheet'
import type { Sheet } from '~/packages/core/reports/sheet'
import { saveReport } from './statementsData'

type Props = {
  type: string
  name: string
  range: DateRange
  sheets: Sheet[]
  entityId: string | null
  onClose: () => void
}

/** Keeps a report as it is now, whatever is posted later. */
export function KeepReport({ type, name: usual, range, sheets, entityId, onClose }: Props) {
  const { t } = useTranslation('reports')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const [name, setName] = useState(usual)
  const [id] = useState(() => crypto.randomUUID())
  const keep = useMutation({
    mutationFn: () =>
      saveReport({
        id,
        workspaceId,
        entityId,
        reportType: type,
        name: name.trim() || usual,
        dateRange: range,
        data: { sheets },
      }),
    onSuccess: async () => {
      await queryClient.invalidateQueries({ queryKey: ['financial-reports'] })
      showToast({ title: t('kept', 'Report saved'), text: t('keptText', 'You find it below all reports.') })
      onClose()
    },
    meta: { failureTitle: t('notKept', 'The report could not be saved') },
  })
  return (
    <Dialog
      title={t('keepTitle', 'Save Report')}
      action={{ label: t('save', 'Save'), onClick: () => keep.mutate(), loading: keep.isPending }}
      onClose={onClose}
    >
      <TextField label={t('name', 'Name')} autoComplete="off" value={name} onChange={setName} />
      <p className="pt-3 text-sm text-muted-foreground">
        {t('keepText', 'It keeps these figures, even if something is posted later.')}
      </p>
    </Dialog>
  )
}
