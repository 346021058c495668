import { useMutation } from '@tanstack/react-query'
import { Download, FileText } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ShopDocument } from '~/packages/core/storefront/shop'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { Button } from '~/shared/ui/Button'
import { documentsByCategory } from './documentsByCategory'
import { openDocument, trackShopEvent } from './shopData'

/** Files that customers take along, below the headings of the shop. */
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
    <div className="grid gap-8">
      {documentsByCategory(documents).map(({ category, documents: own }) => (
        <section key={category} aria-label={category || t('documents', 'Documents')}>
          {category && <h2 className="heading mb-3 text-xl wrap-anywhere">{category}</h2>}
          <ul className="grid gap-5 sm:grid-cols-2 lg:grid-cols-3">
            {own.map((document) => (
              <Offer
                key={document.id}
                document={document}
                isSaving={save.isPending && save.variables === document.id}
                onSave={() => save.mutate(document.id)}
              />
            ))}
          </ul>
        </section>
      ))}
    </div>
  )
}

type Props = { document: ShopDocument; isSaving: boolean; onSave: () => void }

function Offer({ document: { name, description, picture }, isSaving, onSave }: Props) {
  const { t } = useTranslation('storefront')
  return (
    <li className="flex flex-col overflow-hidden rounded-lg border bg-card">
      <span className="flex aspect-video shrink-0 items-center justify-center overflow-hidden bg-muted text-subtle-foreground">
        {picture ? (
          <img src={resolveMediaSrc(picture)} alt="" loading="lazy" className="size-full object-cover" />
        ) : (
          <FileText size={32} aria-hidden />
        )}
      </span>
      <div className="flex flex-1 items-end gap-3 p-4">
        <div className="min-w-0 flex-1 self-start">
          <h3 className="text-base font-medium wrap-anywhere">{name}</h3>
          {description && <p className="mt-1 text-sm text-muted-foreground">{description}</p>}
        </div>
        <Button
          icon={Download}
          aria-label={t('document.download', 'Download {{name}}', { name })}
          loading={isSaving}
          onClick={onSave}
        >
          {t('document.save', 'Download')}
        </Button>
      </div>
    </li>
  )
}
