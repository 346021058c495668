import { useQuery } from '@tanstack/react-query'
import { ExternalLink, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { ProjectTask } from '~/shared/flow/tasks/projectTask'
import { useRecordChanges } from '~/shared/records/useRecordChanges'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { AssetRequestDialog } from './AssetRequestDialog'
import { assetRequestAddress, nameOfKind, requestStatusPresentation } from './assetRequests'
import { myAssetRequestsQuery, type AssetRequestEntry } from './assetRequestsData'

/** What the signed-in person has asked the brand for, and how far it is. */
export function MyRecentRequests({ limit }: { limit?: number }) {
  const { t } = useTranslation('studio')
  const { data: requests = [] } = useQuery(myAssetRequestsQuery(useWorkspaceId(), useUserId()))
  if (requests.length === 0) return null
  return (
    <section>
      <h2 className="text-base font-semibold">{t('requestHub.myRequests', 'Your recent requests')}</h2>
      <ul className="mt-2">
        {requests.slice(0, limit).map((request) => (
          <MyRequestRow key={request.id} request={request} />
        ))}
      </ul>
    </section>
  )
}

export function MyRequestRow({ request: entry }: { request: AssetRequestEntry }) {
  const { t } = useTranslation('studio')
  const { id, title, status, request } = entry
  const [isOpen, setOpen] = useState(false)
  const { remove } = useRecordChanges<ProjectTask>({
    kind: 'task',
    table: 'hub_tasks',
    lists: ['my-asset-requests'],
    nameOf: (task) => task.title,
    hasBin: true,
    words: {
      notCreated: t('requestHub.notSent', 'The request could not be sent'),
      deleted: () => t('requestHub.draftDeleted', 'Draft deleted'),
    },
  })
  const { label, tone } = requestStatusPresentation(status)
  const kinds = [request.request_kind, request.asset_type].map((kind) => {
    const name = nameOfKind(kind)
    return t(name.key, name.english)
  })
  return (
    <li className="flex items-center gap-3 border-b py-2.5 text-sm last:border-0">
      <div className="min-w-0 flex-1">
        <p className="truncate font-medium">{title}</p>
        <p className="flex flex-wrap gap-x-3 text-xs text-muted-foreground">
          {kinds.filter(Boolean).join(' · ')}
          {status !== 'draft' && (
            <a
              href={assetRequestAddress(id)}
              target="_blank"
              rel="noopener"
              className="touch-target relative inline-flex items-center gap-1 text-primary-text hover:underline"
            >
              {t('requestHub.viewInOps', 'View in Ops')}
              <ExternalLink size={12} aria-hidden />
            </a>
          )}
        </p>
      </div>
      {status === 'draft' && (
        <>
          <IconButton
            icon={Trash2}
            size="sm"
            label={t('requestHub.deleteDraft', 'Delete the draft “{{title}}”', { title })}
            onClick={() => remove.mutate([id])}
          />
          <Button size="sm" onClick={() => setOpen(true)}>
            {t('requestHub.goOn', 'Continue')}
          </Button>
        </>
      )}
      {isOpen && <AssetRequestDialog entry={entry} onClose={() => setOpen(false)} />}
      <StatusBadge status={status} variant={tone} label={t(label.key, label.english)} />
    </li>
  )
}
