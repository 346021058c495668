import { useQuery } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { nameOfKind, readAssetRequest } from '~/shared/flow/requests/assetRequests'
import { nameQuery } from '~/shared/flow/requests/assetRequestsData'
import { Attachments } from '~/shared/flow/tasks/Attachments'
import type { Attachment } from '~/shared/flow/tasks/useAttachments'
import { PersonProperty } from '~/shared/records/properties'
import { Property } from '~/shared/ui/Property'
import { safeLink } from '~/shared/ui/safeLink'
import { Tag } from '~/shared/ui/Tag'
import { DeclineRequest } from './DeclineRequest'
import { LinkedContentChip } from './LinkedContentChip'
import type { TaskDetails } from './taskDetailsData'

/** What somebody who asked for an asset wishes. Other tasks have nothing here. */
export function AssetWishes({ task, canEdit = false }: { task: TaskDetails; canEdit?: boolean }) {
  const { t } = useTranslation('studio')
  const request = readAssetRequest(task.custom_fields)
  const { data: template } = useQuery(nameQuery('design_templates', request.target_template_id))
  if (!request.isRequest) return null
  const nameOf = (kind: string | null) => {
    const name = nameOfKind(kind)
    return t(name.key, name.english)
  }
  const links = request.reference_links.flatMap((link) => safeLink(link) ?? [])
  const line = (label: string, value: ReactNode, isLink = false) =>
    value && <Property label={label} value={value} show={(shown) => shown} isLink={isLink} />
  return (
    <section className="border-t pt-4">
      <dl>
        <PersonProperty label={t('requestHub.from', 'Asked by')} value={task.created_by} />
        {line(
          t('requestHub.askedFor', 'Asked for'),
          [nameOf(request.request_kind), nameOf(request.asset_type)].filter(Boolean).join(' · '),
        )}
        {line(
          t('requestHub.formats', 'Formats'),
          request.requested_formats.length > 0 && (
            <span className="flex flex-wrap gap-1">
              {request.requested_formats.map((format) => (
                <Tag key={format}>{format}</Tag>
              ))}
            </span>
          ),
        )}
        {line(
          t('requestHub.references', 'References'),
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
          ),
          true,
        )}
        {line(t('requestHub.template', 'Based on a template'), template)}
        {line(t('requestHub.collection', 'Collection'), request.collection_name)}
        {line(
          t('requestHub.ofFile', 'File'),
          request.linked_asset_id && <LinkedContentChip assetId={request.linked_asset_id} size="md" />,
          true,
        )}
      </dl>
      <Attachments files={request.attachments as Attachment[]} />
      {canEdit && (
        <p className="mt-3 empty:hidden">
          <DeclineRequest task={task} />
        </p>
      )}
    </section>
  )
}
