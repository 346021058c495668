import { useQuery } from '@tanstack/react-query'
import { Check } from 'lucide-react'
import { Link } from 'react-router'
import { useProjectAddress } from '~/shared/editor/projects/openProjectByType'
import { projectOwnerQuery, useOpenForTeam } from '~/modules/create/services/projects/projectOwner'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { closedWorkbooksQuery } from './projectsData'

/** Workbooks that colleagues used to open, and that are their author's alone since. The notice about them leads here. */
export function ClosedWorkbooks({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('projects')
  const query = useQuery(closedWorkbooksQuery(useWorkspaceId()))
  return (
    <Dialog
      title={t('closedWorkbooks.title', 'Spreadsheets that only you open')}
      text={t('closedWorkbooks.text', 'Nobody else has worked in these, so they are yours alone now.')}
      onClose={onClose}
    >
      <QueryView query={query} size="panel">
        {(workbooks) =>
          workbooks.length === 0 ? (
            <EmptyState size="panel" title={t('closedWorkbooks.none', 'There are none')} />
          ) : (
            <ul className="divide-y">
              {workbooks.map((workbook) => (
                <Workbook key={workbook.id} workbook={workbook} />
              ))}
            </ul>
          )
        }
      </QueryView>
    </Dialog>
  )
}

function Workbook({ workbook: { id, name } }: { workbook: { id: string; name: string } }) {
  const { t } = useTranslation('projects')
  const addressOf = useProjectAddress()
  const { data: [project] = [] } = useQuery(projectOwnerQuery(id))
  const open = useOpenForTeam()
  return (
    <li className="flex min-h-13 items-center gap-3 py-2">
      <Link
        to={addressOf(id, 'sheet')}
        className="touch-target relative min-w-0 flex-1 overflow-x-clip text-ellipsis whitespace-nowrap text-sm font-medium hover:underline"
      >
        {name}
      </Link>
      {project?.is_for_team ? (
        <span className="flex items-center gap-1.5 text-sm text-muted-foreground">
          <Check size={16} aria-hidden />
          {t('sharing:audience.team', 'My team')}
        </span>
      ) : (
        <Button size="sm" loading={open.isPending} onClick={() => open.mutate({ id, isForTeam: true })}>
          {t('closedWorkbooks.open', 'Open for my team')}
        </Button>
      )}
    </li>
  )
}
