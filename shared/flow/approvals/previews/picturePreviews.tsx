import { ArrowUpRight } from 'lucide-react'
import { useQuery } from '@tanstack/react-query'
import { useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import type { JsonObject } from '~/packages/db/jsonObject'
import { Dialog } from '~/shared/ui/Dialog'
import { firstFact } from '~/shared/flow/approvals/approvals'
import { FileTypeIcon } from './FileTypeIcon'
import { LabelledImagePreview } from './LabelledImagePreview'
import { PreviewPicture } from './PreviewPicture'

/** What the module that asked tells of the thing, and where its page is. */
export type PreviewProps = { context: JsonObject; metadata?: JsonObject; href?: string }

export function AssetApprovalPreview({ context, metadata = {}, href }: PreviewProps) {
  const { t } = useTranslation('essentials')
  const facts = { ...metadata, ...context }
  const name = firstFact(facts, ['file_name', 'asset_name', 'title'])
  const mark = <FileTypeIcon fileType={firstFact(facts, ['file_type', 'mime_type'])} />
  return <PicturePreview facts={facts} label={t('approvals.file', 'File')} name={name} href={href} mark={mark} />
}

/** As it is now: that is what will leave. Whoever asked may have told less of it. */
const designQuery = (id: string) =>
  backendQuery(['approved-design', id], () =>
    backendClient.from('studio_projects').select('project_name:name, thumbnail_url').eq('id', id).limit(1),
  )

type DesignProps = PreviewProps & { id: string | null; canAct: boolean }

export function DesignApprovalPreview({ context, metadata = {}, href, id, canAct }: DesignProps) {
  const { t } = useTranslation('essentials')
  const { data: [design] = [] } = useQuery(designQuery(id ?? ''))
  const told = { ...metadata, ...context }
  const { project_name, thumbnail_url } = design ?? {}
  const facts = {
    ...told,
    ...(project_name && { project_name }),
    ...(thumbnail_url && { thumbnail_url, preview_url: thumbnail_url }),
  }
  const name = firstFact(facts, ['template_name', 'project_name', 'title', 'file_name'])
  const label = canAct ? t('approvals.designToApprove', 'Design to approve') : t('approvals.design', 'Design')
  return <PicturePreview facts={facts} label={label} name={name} href={href} />
}

type PictureProps = { facts: JsonObject; label: string; name?: string; href?: string; mark?: ReactNode }

function PicturePreview({ facts, label, name, href, mark }: PictureProps) {
  const { t } = useTranslation('essentials')
  const [isZoomed, setZoomed] = useState(false)
  const thumbnail = firstFact(facts, ['preview_url', 'thumbnail_url', 'asset_url'])
  if (!name && !thumbnail) return null
  return (
    <>
      <LabelledImagePreview label={label} title={name} thumbnail={thumbnail} onZoom={() => setZoomed(true)} />
      {href && (
        <Link
          to={href}
          className="touch-target relative mt-2 inline-flex items-center gap-1.5 rounded-xs text-sm text-primary-text hover:underline"
        >
          {mark}
          {t('approvals.open', 'Open')}
          <ArrowUpRight size={14} aria-hidden />
        </Link>
      )}
      {isZoomed && thumbnail && (
        <Dialog size="xl" title={name ?? label} onClose={() => setZoomed(false)}>
          <PreviewPicture address={thumbnail} name={name ?? label} className="w-full object-contain" />
        </Dialog>
      )}
    </>
  )
}
