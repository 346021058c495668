import { useMutation } from '@tanstack/react-query'
import { Download, LoaderCircle } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PortalThing } from '~/packages/core/portals/portal'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { openThing, trackPortalEvent, usePortalVisit } from './publicPortal'
import { isFile } from './things'

/** Brings a file to the device of a visitor. */
export function useThingDownload() {
  const { t } = useTranslation('portals')
  const visit = usePortalVisit()
  return useMutation({
    mutationFn: async (thing: PortalThing) => {
      if (!visit) return
      const { url, name } = await openThing(visit, thing.id)
      const address = resolveMediaSrc(url)
      const link = document.createElement('a')
      link.href = `${address}${address.includes('?') ? '&' : '?'}download=${encodeURIComponent(name)}`
      link.download = name
      link.click()
      trackPortalEvent(visit, 'download')
    },
    meta: { failureTitle: t('portal.notDownloaded', 'The file could not be downloaded') },
  })
}

/** The name of a thing, and at its end the way to take it along. */
export function ThingName({ thing, note }: { thing: PortalThing; note?: string }) {
  const { t } = useTranslation('portals')
  const download = useThingDownload()
  const Icon = download.isPending ? LoaderCircle : Download
  return (
    <p className="flex min-h-10 items-center gap-2 text-sm font-medium">
      <span className="min-w-0 flex-1 truncate">{thing.name}</span>
      {note && <span className="tnum font-normal text-muted-foreground max-sm:hidden">{note}</span>}
      {isFile(thing) && (
        <button
          type="button"
          aria-label={t('portal.download', 'Download {{name}}', { name: thing.name })}
          onClick={() => download.isPending || download.mutate(thing)}
          className="touch-target relative flex size-8 shrink-0 items-center justify-center rounded-md text-muted-foreground hover:bg-hover hover:text-foreground"
        >
          <Icon size={18} aria-hidden className={download.isPending ? 'animate-spin' : ''} />
        </button>
      )}
    </p>
  )
}
