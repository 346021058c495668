import { useQuery } from '@tanstack/react-query'
import { SearchX } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { useParams } from 'react-router'
import { LinkedContentChip } from '~/modules/work/services/LinkedContentChip'
import { NewTaskComment, TaskComments } from '~/modules/work/services/TaskComments'
import { taskDetailsQuery } from '~/modules/work/services/taskDetailsData'
import { TaskFields } from '~/modules/work/services/TaskFields'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { nameOfKind, readAssetRequest } from '~/shared/flow/requests/assetRequests'
import { Attachments } from '~/shared/flow/tasks/Attachments'
import { taskWorkflowsQuery } from '~/shared/flow/tasks/projectTasksData'
import type { Attachment } from '~/shared/flow/tasks/useAttachments'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { Property } from '~/shared/ui/Property'
import { QueryView } from '~/shared/ui/QueryView'
import { safeLink } from '~/shared/ui/safeLink'
import { Tag } from '~/shared/ui/Tag'

/** Where an asset that somebody asked for is worked on: the task, with all that was wished for. */
export function AssetRequestScreen() {
  const { t } = useTranslation('studio')
  const { id = '' } = useParams()
  const query = useQuery(taskDetailsQuery(id))
  const { data: workflows = [] } = useQuery(taskWorkflowsQuery(useWorkspaceId()))
  const canEdit = useModuleAccess().canAccess('projects', 'contribute')
  const request = readAssetRequest(query.data?.custom_fields ?? null)
  const nameOf = (kind: string | null) => {
    const name = nameOfKind(kind)
    return t(name.key, name.english)
  }
  return (
    <Page title={t('requestHub.one', 'Asset request')} width="form">
      <QueryView query={query} errorTitle={t('requestHub.failedOne', 'The request could not be loaded')}>
        {(task) =>
          task && request.isRequest ? (
            <div className="grid gap-6 rounded-lg border bg-card p-4 md:p-6">
              <TaskFields task={task} workflows={workflows} canEdit={canEdit} />
              <dl className="border-t pt-4">
                <Property
                  label={t('requestHub.askedFor', 'Asked for')}
                  value={[nameOf(request.request_kind), nameOf(request.asset_type)]}
                  show={(names) => names.filter(Boolean).join(' · ')}
                />
                <Property
                  label={t('requestHub.formats', 'Formats')}
                  value={request.requested_formats}
                  show={(formats) =>
                    formats.length > 0 && (
                      <span className="flex flex-wrap gap-1">
                        {formats.map((format) => (
                          <Tag key={format}>{format}</Tag>
                        ))}
                      </span>
                    )
                  }
                />
                <Property
                  isLink
                  label={t('requestHub.references', 'References')}
                  value={request.reference_links.flatMap((link) => safeLink(link) ?? [])}
                  show={(links) =>
                    links.length > 0 && (
                      <span className="grid">
                        {links.map((link) => (
                          <a
                            key={link}
                            href={link}
                            target="_blank"
                            rel="noopener noreferrer"
                            className="truncate text-primary-text hover:underline"
                          >
                            {link}
                          </a>
                        ))}
                      </span>
                    )
                  }
                />
                <Property
                  label={t('requestHub.collection', 'Collection')}
                  value={request.collection_name}
                  show={(name) => name}
                />
                {request.linked_asset_id && (
                  <Property
                    isLink
                    label={t('requestHub.ofFile', 'File')}
                    value={request.linked_asset_id}
                    show={(assetId) => <LinkedContentChip assetId={assetId} size="md" />}
                  />
                )}
              </dl>
              <div className="flex flex-wrap empty:hidden">
                <Attachments files={request.attachments as Attachment[]} />
              </div>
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
