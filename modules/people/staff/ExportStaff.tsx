import { useHrCompany } from '~/modules/people/services/useHrCompany'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { saveCsv } from '~/shared/records/csv'
import { ExportButton } from '~/shared/records/ExportButton'
import { readWholeStaff } from './staffData'
import { staffTable } from './staffTable'

/** Saves all people of the chosen company as a table. */
export function ExportStaff() {
  const workspaceId = useWorkspaceId()
  const [company] = useHrCompany()
  return (
    <ExportButton onExport={async () => saveCsv('employees', staffTable(await readWholeStaff(workspaceId, company)))} />
  )
}
