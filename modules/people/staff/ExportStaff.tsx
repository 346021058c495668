import { useMutation } from '@tanstack/react-query'
import { Download } from 'lucide-react'
import { useHrCompany } from '~/modules/people/services/useHrCompany'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { saveCsv } from '~/shared/records/csv'
import { IconButton } from '~/shared/ui/IconButton'
import { readWholeStaff } from './staffData'
import { staffTable } from './staffTable'

/** Saves all people of the chosen company as a table. */
export function ExportStaff() {
  const { t } = useTranslation('staff')
  const workspaceId = useWorkspaceId()
  const [company] = useHrCompany()
  const exported = useMutation({
    mutationFn: async () => saveCsv('employees', staffTable(await readWholeStaff(workspaceId, company))),
    meta: { failureTitle: t('export.failed', 'The file could not be written') },
  })
  return (
    <IconButton
      icon={Download}
      label={t('common:exportCsv', 'Export CSV')}
      loading={exported.isPending}
      onClick={() => exported.mutate()}
    />
  )
}
