import { useMutation } from '@tanstack/react-query'
import { Download, FileText } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ShopDocument } from '~/packages/core/storefront/shop'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { Button } from '~/shared/ui/Button'
import { openDocument, trackShopEvent } from './shopData'

/** Files that customers take along. */
export function DocumentOffers({ documents, access }: { documents: ShopDocument[]; access: LinkAccess }) {
  const { t } = useTranslation('storefront')
  const save = useMutation({
    mutationFn: async (id: string) => {
      const { url, name } = await openDocument(access, id)
      const answer = await fetch(resolveMediaSrc(url))
      if (!answer.ok) throw new Error(`The file answered ${answer.status}`)
      await saveBlobToDevice(await answer.blob(), name)
      trackShopEvent(access, 'download', id)
    },
    meta: { failureTitle: t('document.failed', 'The file could not be downloaded') },
  })
  return (
    <ul className="grid gap-5 sm:grid-cols-2 lg:grid-cols-3">
      {documents.map(({ id, name, description, picture }) => (
        <li key={id} className="flex flex-col overflow-hidden rounded-lg border bg-card">
          <span className="flex aspect-video shrink-0 items-center justify-center overflow-hidden bg-muted text-subtle-foreground">
            {picture ? (
              <img src={resolveMediaSrc(picture)} alt="" loading="lazy" className="size-full object-cover" />
            ) : (
              <FileText size={32} aria-hidden />
            )}
          </span>
          <div className="flex flex-1 items-end gap-3 p-4">
            <div className="min-w-0 flex-1 self-start">
              <h2 className="text-base font-medium wrap-anywhere">{name}</h2>
              {description && <p className="mt-1 text-sm text-muted-foreground">{description}</p>}
            </div>
            <Button
              icon={Download}
              aria-label={t('document.download', 'Download {{name}}', { name })}
              loading={save.isPending && save.variables === id}
              onClick={() => save.mutate(id)}
            >
              {t('document.save', 'Download')}
            </Button>
          </div>
        </li>
      ))}
    </ul>
  )
}
