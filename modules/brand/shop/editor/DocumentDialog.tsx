/*
 * Edits the texts, cover, category and visibility of one document in a shop. The form starts from
 * the document that the caller passes in, its fields write into the shared form values, and one
 * save sends these to the document's row. Nothing is stored before the action is clicked, so
 * closing the dialog earlier discards the edits.
 */
import { BrandImageField } from '~/modules/brand/services/portals/BrandImageField'
import { useShopChange, type PortalDocument } from '~/modules/brand/shop/shopData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { changeRow } from '~/shared/records/changeRow'
import { useForm, writtenValues } from '~/shared/records/useForm'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'

/** What customers read of a document, its cover, and the heading below which it stands. */
export function DocumentDialog({ document, onClose }: { document: PortalDocument; onClose: () => void }) {
  const { t } = useTranslation('salesPortal')
  // Description and category may be null in the row, but text fields need a string, so null starts
  // as an empty one. The cover is handed over as it is.
  const { values, field } = useForm({
    name: document.name,
    description: document.description ?? '',
    category: document.category ?? '',
    cover_image_url: document.cover_image_url,
    is_public: document.is_public,
  })
  // The name stands after the spread so that the trimmed one wins over the one from writtenValues:
  // " Price list " is stored as "Price list".
  const save = useShopChange(
    () => changeRow('sales_portal_documents', document.id, { ...writtenValues(values), name: values.name.trim() }),
    t('documents.notSaved', 'The document could not be saved'),
  )
  return (
    <Dialog
      title={t('documents.edit', 'Edit document')}
      onClose={onClose}
      action={{
        label: t('documents.save', 'Save document'),
        loading: save.isPending,
        disabled: !values.name.trim(),
        // Closes on success alone, so after a failure the dialog stays open with what was typed.
        onClick: () => save.mutate(undefined, { onSuccess: onClose }),
      }}
    >
      <div className="grid gap-4">
        <TextField {...field('name')} label={t('products.name', 'Name')} required maxLength={200} />
        <Textarea {...field('description')} label={t('products.description', 'Description')} rows={2} maxLength={500} />
        <TextField
          {...field('category')}
          label={t('products.category', 'Category')}
          help={t('documents.categoryHelp', 'The shop shows documents of the same category together')}
          maxLength={100}
        />
        <BrandImageField {...field('cover_image_url')} slot="cover" label={t('documents.cover', 'Cover')} />
        <Checkbox {...field('is_public')} label={t('documents.public', 'Show it in the shop')} />
      </div>
    </Dialog>
  )
}
