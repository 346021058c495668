import { ArrowUpRight } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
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
  const type = firstFact(facts, ['file_type', 'mime_type'])
  return (
    <PicturePreview facts={facts} label={t('approvals.file', 'File')} name={name} href={href}>
      <FileTypeIcon fileType={type} />
    </PicturePreview>
  )
}

export function DesignApprovalPreview({ context, metadata = {}, href, canAct }: PreviewProps & { canAct: boolean }) {
  const { t } = useTranslation('essentials')
  const facts = { ...metadata, ...context }
  const name = firstFact(facts, ['template_name', 'project_name', 'title', 'file_name'])
  const label = canAct ? t('approvals.designToApprove', 'Design to approve') : t('approvals.design', 'Design')
  return <PicturePreview facts={facts} label={label} name={name} href={href} />
}

type PictureProps = { facts: JsonObject; label: string; name?: string; href?: string; children?: React.ReactNode }

function PicturePreview({ facts, label, name, href, children }: PictureProps) {
  const { t } = useTranslation('essentials')
  const [isZoomed, setZoomed] = useState(false)
  const thumbnail = firstFact(facts, ['preview_url', 'thumbnail_url', 'asset_url'])
  if (!name && !thumbnail) return null
  return (
    <>
      <LabelledImagePreview label={label} thumbnail={thumbnail} onZoom={() => setZoomed(true)} />
      <p className="mt-2 flex min-w-0 items-center gap-2 text-sm">
        {children}
        <span className="min-w-0 truncate font-medium">{name}</span>
        {href && (
          <Link to={href} className="ms-auto flex shrink-0 items-center gap-1 text-primary-text hover:underline">
            {t('approvals.open', 'Open')}
            <ArrowUpRight size={14} aria-hidden />
          </Link>
        )}
      </p>
      {isZoomed && thumbnail && (
        <Dialog size="xl" title={name ?? label} onClose={() => setZoomed(false)}>
          <PreviewPicture address={thumbnail} name={name ?? label} className="w-full object-contain" />
        </Dialog>
      )}
    </>
  )
}
