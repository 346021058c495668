import { useState } from 'react'
import { BrandImageField } from '~/modules/brand/services/portals/BrandImageField'
import { useShopChange, type PortalDocument } from '~/modules/brand/shop/shopData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { changeRow } from '~/shared/records/changeRow'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'

/** What customers read of a document, and its cover. */
export function DocumentDialog({ document, onClose }: { document: PortalDocument; onClose: () => void }) {
  const { t } = useTranslation('salesPortal')
  const [name, setName] = useState(document.name)
  const [description, setDescription] = useState(document.description ?? '')
  const [cover, setCover] = useState(document.cover_image_url)
  const [isPublic, setPublic] = useState(document.is_public)
  const save = useShopChange(
    () =>
      changeRow('sales_portal_documents', document.id, {
        name: name.trim(),
        description: description.trim() || null,
        cover_image_url: cover,
        is_public: isPublic,
      }),
    t('documents.notSaved', 'The document could not be saved'),
  )
  return (
    <Dialog
      title={t('documents.edit', 'Edit document')}
      onClose={onClose}
      action={{
        label: t('documents.save', 'Save document'),
        loading: save.isPending,
        disabled: !name.trim(),
        onClick: () => save.mutate(undefined, { onSuccess: onClose }),
      }}
    >
      <div className="grid gap-4">
        <TextField
          label={t('products.name', 'Name')}
          required
          autoComplete="off"
          maxLength={200}
          value={name}
          onChange={setName}
        />
        <Textarea
          label={t('products.description', 'Description')}
          rows={2}
          maxLength={500}
          value={description}
          onChange={setDescription}
        />
        <BrandImageField slot="cover" label={t('documents.cover', 'Cover')} value={cover} onChange={setCover} />
        <Checkbox label={t('documents.public', 'Show it in the shop')} value={isPublic} onChange={setPublic} />
      </div>
    </Dialog>
  )
}
