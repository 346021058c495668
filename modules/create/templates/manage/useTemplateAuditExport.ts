import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { writeQuoted } from '~/packages/core/files/csvText'
import { showToast } from '~/shared/ui/showToast'

const titles = ['Timestamp', 'Action', 'Entity ID', 'Actor ID', 'Details']

/** Saves what happened with the templates of a workspace, the last thousand acts. */
export function useTemplateAuditExport(workspaceId: string) {
  const { t } = useTranslation('templates')
  const { mutate, isPending } = useMutation({
    mutationFn: async () => {
      const { data } = await backendClient
        .from('brand_hub_audit_log')
        .select('created_at, action, entity_id, actor_id, details')
        .eq('workspace_id', workspaceId)
        .eq('entity_type', 'template')
        .order('created_at', { ascending: false })
        .limit(1000)
        .throwOnError()
      if (data.length === 0)
        return showToast({ kind: 'info', title: t('noHistory', 'No template audit logs to export') })
      const rows = data.map(({ created_at, action, entity_id, actor_id, details }) =>
        [new Date(created_at).toISOString(), action, entity_id, actor_id, JSON.stringify(details ?? {})].map(String),
      )
      const file = new Blob(['\uFEFF', `${titles.join(',')}\n${writeQuoted(rows)}`], {
        type: 'text/csv;charset=utf-8;',
      })
      await saveBlobToDevice(file, `template-audit-${new Date().toISOString().slice(0, 10)}.csv`)
      return showToast({ title: t('historyExported', 'Audit log exported') })
    },
    meta: { failureTitle: t('historyFailed', 'Export failed') },
  })
  return { exportCSV: () => mutate(), isExporting: isPending }
}
