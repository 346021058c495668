import { useQuery } from '@tanstack/react-query'
import { SearchX } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useParams } from 'react-router'
import { AssetWishes } from '~/modules/work/services/AssetWishes'
import { NewTaskComment, TaskComments } from '~/modules/work/services/TaskComments'
import { taskDetailsQuery } from '~/modules/work/services/taskDetailsData'
import { TaskFields } from '~/modules/work/services/TaskFields'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { readAssetRequest } from '~/shared/flow/requests/assetRequests'
import { taskWorkflowsQuery } from '~/shared/flow/tasks/projectTasksData'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'

/** Where an asset that somebody asked for is worked on: the task, with all that was wished for. */
export function AssetRequestScreen() {
  const { t } = useTranslation('studio')
  const { id = '' } = useParams()
  const query = useQuery(taskDetailsQuery(id))
  const { data: workflows = [] } = useQuery(taskWorkflowsQuery(useWorkspaceId()))
  const canEdit = useModuleAccess().canAccess('projects', 'contribute')
  return (
    <Page title={t('requestHub.one', 'Asset request')} width="form">
      <QueryView query={query} errorTitle={t('requestHub.failedOne', 'The request could not be loaded')}>
        {(task) =>
          task && readAssetRequest(task.custom_fields).isRequest ? (
            <div className="grid gap-6 rounded-lg border bg-card p-4 md:p-6">
              <TaskFields task={task} workflows={workflows} canEdit={canEdit} />
              <AssetWishes task={task} canEdit={canEdit} />
              <TaskComments task={task} canEdit={canEdit} />
              {canEdit && <NewTaskComment task={task} />}
            </div>
          ) : (
            <EmptyState
              icon={SearchX}
              title={t('requestHub.gone', 'This request is not here')}
              text={t('requestHub.goneWhy', 'It was deleted, or it is not open to you')}
            />
          )
        }
      </QueryView>
    </Page>
  )
}
