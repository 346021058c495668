import { useQuery, useQueryClient } from '@tanstack/react-query'
import { ExternalLink } from 'lucide-react'
import { useState } from 'react'
import { useParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { opensArea } from '~/packages/core/rights/opensArea'
import { useOperatorAreas } from '~/packages/core/rights/useOperatorAreas'
import { RecordPage } from '~/shared/records/RecordPage'
import { RecordView } from '~/shared/records/RecordView'
import { WorkspaceAvatar } from '~/shared/people/WorkspaceAvatar'
import { openSupportView } from '~/modules/operators/services/openSupportView'
import { Button } from '~/shared/ui/Button'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { SuspendedBadge } from '~/modules/operators/workspaces/workspaceColumns'
import { useWorkspaceMenu, WorkspaceDialogs, type WorkspaceDialog } from '~/modules/operators/workspaces/workspaceMenu'
import { workspaceList } from '~/modules/operators/workspaces/workspaces'
import {
  deletedPageQuery,
  workspaceRecordQuery,
  workspacesPageQuery,
} from '~/modules/operators/workspaces/workspacesData'
import { AiFeatures } from './AiFeatures'
import { RestoreButton, SuspendedStrip } from './ClosedWorkspace'
import { ConsoleHistory } from './ConsoleHistory'
import { OverviewForm } from './OverviewForm'
import { Telephony } from './Telephony'
import { WorkspaceChoices } from './WorkspaceChoices'
import { WorkspaceFacts } from './WorkspaceFacts'

/** One workspace as the people who run the platform see it. */
export function WorkspaceScreen() {
  const { t } = useTranslation('admin')
  const { id = '' } = useParams()
  const queryClient = useQueryClient()
  const [dialog, setDialog] = useState<WorkspaceDialog>()
  const menuOf = useWorkspaceMenu(setDialog)
  const areas = useOperatorAreas()
  const mayChange = opensArea(areas, 'workspaces')
  return (
    <RecordView
      query={useQuery(workspaceRecordQuery(id))}
      failed={t('workspaces.oneFailed', 'This workspace could not be loaded')}
      missing={t('workspaces.missing', 'This workspace no longer exists, or you do not have access')}
      list={workspaceList}
    >
      {(workspace) => (
        <>
          <RecordPage
            kind="platform workspace"
            id={workspace.id}
            title={workspace.name}
            mark={<WorkspaceAvatar workspace={workspace} size={36} />}
            badge={
              workspace.deleted_at ? (
                <StatusBadge status="deleted" variant="red" label={t('workspaces.deleted', 'Deleted')} />
              ) : (
                workspace.is_suspended && <SuspendedBadge />
              )
            }
            list={workspaceList}
            readPage={(state) =>
              state.filters.state?.[0] === 'deleted'
                ? queryClient.fetchQuery(deletedPageQuery(state))
                : queryClient.fetchQuery(workspacesPageQuery(state))
            }
            actions={
              workspace.deleted_at ? (
                mayChange && <RestoreButton workspace={workspace} />
              ) : (
                <>
                  {mayChange && !workspace.is_suspended && (
                    <span className="max-md:hidden">
                      <Button onClick={() => setDialog({ kind: 'suspend', workspaces: [workspace] })}>
                        {t('workspaces.suspend', 'Suspend')}
                      </Button>
                    </span>
                  )}
                  {opensArea(areas, 'support_views') && (
                    <Button
                      variant="primary"
                      icon={ExternalLink}
                      loading={false}
                      onClick={() => openSupportView(workspace)}
                    >
                      {t('supportView.open', 'Open workspace')}
                    </Button>
                  )}
                </>
              )
            }
            progress={workspace.is_suspended && !workspace.deleted_at && <SuspendedStrip workspace={workspace} />}
            menu={workspace.deleted_at ? undefined : menuOf(workspace)}
            details={<WorkspaceFacts workspace={workspace} />}
            firstTab={t('workspaces.overview', 'Overview')}
          >
            {!workspace.deleted_at && (
              <fieldset disabled={!mayChange} className="min-w-0">
                <OverviewForm key={workspace.id} workspace={workspace} />
                <WorkspaceChoices workspace={workspace} />
                <AiFeatures workspaceId={workspace.id} />
                <Telephony workspaceId={workspace.id} />
              </fieldset>
            )}
            <ConsoleHistory workspaceId={workspace.id} />
          </RecordPage>
          <WorkspaceDialogs dialog={dialog} onClose={() => setDialog(undefined)} />
        </>
      )}
    </RecordView>
  )
}
