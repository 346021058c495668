import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import type { ProjectKind } from '~/shared/editor/projects/projectKinds'
import { projectOffer } from '~/shared/editor/projects/projectOffer'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CopyField } from '~/shared/sharing/CopyField'
import { Button } from '~/shared/ui/Button'
import { isLinkOpen, linkAddressQuery } from './shareLinksData'
import { useDesignAccessSettings } from './useDesignAccessSettings'
import { type SharedDesignRecord, useShareLinks } from './useShareLinks'

/** A link at which everybody reads it, with one press. */
function PreviewLink({ design }: { design: SharedDesignRecord }) {
  const { t } = useTranslation('sharing')
  const { links, publishPlainLink, isPublishing, unpublishShareLink, busyId } = useShareLinks(design)
  const { settings, isRead, saveSettings } = useDesignAccessSettings(design.id)
  const [now] = useState(() => new Date())
  const isOpen = settings.whoCanAccess === 'anyone'
  const link = isOpen ? links.data?.find((one) => isLinkOpen(one, now) && !one.has_password) : undefined
  const { data: address = '' } = useQuery({ ...linkAddressQuery(link?.id ?? ''), enabled: !!link })
  const publish = async () => {
    const ready = links.data?.find((one) => isLinkOpen(one, now) && !one.has_password)
    if (!isOpen) await saveSettings({ ...settings, whoCanAccess: 'anyone' })
    if (!ready) await publishPlainLink()
  }
  if (!link)
    return (
      <div className="flex flex-wrap items-center justify-between gap-3">
        <p className="min-w-40 flex-1 text-xs text-muted-foreground">
          {t('publish.previewText', 'Anyone with this link can view the preview.')}
        </p>
        <Button
          disabled={!isRead || !links.isSuccess}
          loading={isPublishing}
          // A failure is told by the handler of all mutations.
          onClick={() => publish().catch(() => undefined)}
        >
          {t('publish.preview', 'Create preview link')}
        </Button>
      </div>
    )
  return (
    <>
      <CopyField label={t('publish.previewLink', 'Preview link')} value={address} />
      <div className="-ms-2.5">
        <Button size="sm" variant="ghost" loading={busyId === link.id} onClick={() => unpublishShareLink(link.id)}>
          {t('publish.removePreview', 'Remove preview link')}
        </Button>
      </div>
    </>
  )
}

type Published = NonNullable<NonNullable<ReturnType<typeof projectOffer>>['published']>
type Panel = Awaited<ReturnType<Published>>

/** For what the world may read: websites get an address of their own, newsletters a page in the browser. */
export function PublishSection({ design }: { design: SharedDesignRecord & { kind: ProjectKind } }) {
  const { t } = useTranslation('sharing')
  const published = projectOffer(design.kind)?.published
  const { data: Own } = useQuery<Panel>({
    queryKey: ['publish-panel', design.kind],
    queryFn: async () => (published as Published)(),
    enabled: !!published,
    staleTime: 'static',
    structuralSharing: false,
  })
  if (!published && design.kind !== 'newsletter') return null
  return (
    <section className="grid gap-3 border-t pt-4">
      <h3 className="text-sm font-medium">{t('publish.title', 'Publish')}</h3>
      {design.kind === 'newsletter' ? <PreviewLink design={design} /> : Own && <Own project={design} />}
    </section>
  )
}
