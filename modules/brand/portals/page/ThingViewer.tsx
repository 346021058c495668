import { useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PortalThing } from '~/packages/core/portals/portal'
import { isShownImage } from '~/packages/core/files/isShownImage'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { Dialog } from '~/shared/ui/Dialog'
import { writeMoney } from '~/shared/ui/money'
import { PdfFirstPagePreview } from './PdfFirstPagePreview'
import { openThing, trackPortalEvent, usePortalVisit } from './publicPortal'
import { ThingPicture } from './ThingGrid'
import { useThingDownload } from './ThingName'
import { isFile } from './things'
import { Zoomable } from './Zoomable'

/** One thing, large: a picture, the first page of a document, a template before it is used. */
export function ThingViewer({ thing, onClose }: { thing: PortalThing; onClose: () => void }) {
  const { t, i18n } = useTranslation('portals')
  const visit = usePortalVisit()
  const download = useThingDownload()
  const isTemplate = thing.kind === 'template'
  const file = useQuery({
    queryKey: ['portal-file', visit, thing.id],
    queryFn: () => openThing(visit!, thing.id),
    enabled: visit !== undefined && isFile(thing),
    staleTime: 240_000,
    retry: 1,
  })
  useEffect(() => {
    if (visit && isTemplate) trackPortalEvent(visit, 'template_preview')
  }, [visit, isTemplate])
  const use = () => {
    if (!visit) return
    trackPortalEvent(visit, 'template_use')
    const query = new URLSearchParams({ portal: visit.link, template: thing.id })
    window.open(`/create/shared-template?${query.toString()}`, '_blank', 'noopener,noreferrer')
  }
  const action = isTemplate
    ? { label: t('portal.useTemplate', 'Use template'), onClick: use }
    : isFile(thing)
      ? {
          label: t('portal.take', 'Download'),
          loading: download.isPending,
          onClick: () => download.mutate(thing),
        }
      : undefined
  return (
    <Dialog size="xl" title={thing.name} text={thing.description ?? undefined} onClose={onClose} action={action}>
      <div className="relative flex h-[60dvh] items-center justify-center overflow-hidden rounded-lg bg-muted">
        <Whole thing={thing} url={resolveMediaSrc(file.data?.url)} />
      </div>
      {isTemplate && (
        <p className="mt-4 text-sm text-muted-foreground">
          {t(
            'portal.templateOpens',
            'It opens as a design of your own, in your workspace. If you have none yet, you make one first.',
          )}
        </p>
      )}
      {typeof thing.price === 'number' && (
        <p className="tnum mt-4 text-lg font-medium">{writeMoney(thing.price, thing.currency ?? '', i18n.language)}</p>
      )}
    </Dialog>
  )
}

function Whole({ thing, url }: { thing: PortalThing; url: string }) {
  const kind = thing.mime_type ?? ''
  const place = 'size-full object-contain'
  if (url && isShownImage(kind))
    return (
      <Zoomable>
        <img src={url} alt={thing.name} className={place} />
      </Zoomable>
    )
  // oxlint-disable-next-line jsx-a11y/media-has-caption -- what people share has no words of its own
  if (url && kind.startsWith('video/')) return <video src={url} controls aria-label={thing.name} className={place} />
  // oxlint-disable-next-line jsx-a11y/media-has-caption
  if (url && kind.startsWith('audio/')) return <audio src={url} controls aria-label={thing.name} />
  if (url && kind === 'application/pdf')
    return (
      <Zoomable>
        <span className="flex size-full items-center justify-center">
          <ThingPicture thing={thing} />
        </span>
        <PdfFirstPagePreview isSharp key={url} url={url} className="absolute inset-0 size-full bg-muted" />
      </Zoomable>
    )
  return <ThingPicture thing={thing} />
}
