import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Product } from '~/shared/products/product'
import type { Json } from '~/packages/db/database.types'
import { saveOutcome } from '~/shared/records/saveOutcome'
import { Button } from '~/shared/ui/Button'
import { writeDay } from '~/shared/ui/days'
import { Dialog } from '~/shared/ui/Dialog'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'
import { safeLink } from '~/shared/ui/safeLink'
import { FieldNames } from './FieldNames'
import { FieldTypeMenu } from '~/shared/products/FieldTypeMenu'
import { OwnFieldInput } from '~/shared/products/OwnFieldInput'
import { newOwnField, type OwnField } from '~/shared/products/ownFields'
import { OwnFieldsEditor } from '~/shared/products/OwnFieldsEditor'
import type { SaveProduct } from './ProductDetails'
import { additionsOf, labelKeys, ownFieldsKey, type FieldLabels } from './products'

/** What the workspace has added to this product, changed in place; which fields there are is changed in a dialog. */
export function OwnProperties({ product, save }: { product: Product; save?: SaveProduct }) {
  const { t } = useTranslation('products')
  const { fields, labels } = additionsOf(product)
  const [edited, setEdited] = useState<OwnField[]>()
  const [isSaving, setSaving] = useState(false)
  const store = (next: OwnField[]) => save?.({ metadata: ownFieldsKey(next) as Json }) ?? Promise.resolve()
  const storeEdited = async () => {
    setSaving(true)
    const outcome = await saveOutcome(store(edited ?? []))
    setSaving(false)
    if (outcome === 'saved') setEdited(undefined)
  }
  if (fields.length === 0 && !save) return null
  return (
    <section aria-label={t('own.title', 'Own fields')} className="mt-3 border-t pt-3">
      <PropertyList>
        {fields.map((field) => (
          <OwnProperty
            key={field.id}
            field={field}
            save={
              save && ((value) => store(fields.map((other) => (other.id === field.id ? { ...other, value } : other))))
            }
          />
        ))}
      </PropertyList>
      {save && (
        <div className="-ms-2 mt-1 flex flex-wrap">
          <FieldTypeMenu isFooter onAdd={(type) => setEdited([...fields, newOwnField(type)])} />
          {fields.length > 0 && (
            <Button variant="ghost" size="sm" onClick={() => setEdited(fields)}>
              {t('own.edit', 'Edit fields')}
            </Button>
          )}
          <LabelNames labels={labels} save={save} />
        </div>
      )}
      {edited && (
        <Dialog
          title={t('own.title', 'Own fields')}
          action={{
            label: t('common:saveChanges', 'Save changes'),
            onClick: () => void storeEdited(),
            loading: isSaving,
          }}
          onClose={() => setEdited(undefined)}
        >
          <OwnFieldsEditor fields={edited} onChange={setEdited} />
        </Dialog>
      )}
    </section>
  )
}

/** Stored when the names are left, not with each letter. */
function LabelNames({ labels, save }: { labels: FieldLabels; save: SaveProduct }) {
  const [typed, setTyped] = useState<FieldLabels>()
  return (
    <FieldNames
      labels={typed ?? labels}
      onChange={setTyped}
      onClose={() => {
        if (typed) void saveOutcome(save({ metadata: labelKeys(typed) as Json })).then(() => setTyped(undefined))
      }}
    />
  )
}

type Props = { field: OwnField; save?: (value: OwnField['value']) => Promise<unknown> }

function OwnProperty({ field, save }: Props) {
  const { t, i18n } = useTranslation('products')
  const show = (value: NonNullable<OwnField['value']> | null) => {
    if (value === null) return null
    if (field.type === 'yes_no') return value === true ? t('own.yes', 'Yes') : t('own.no', 'No')
    if (typeof value === 'number') return <span className="tnum">{value.toLocaleString(i18n.language)}</span>
    const text = String(value)
    if (field.type === 'date') return text && <span className="tnum">{writeDay(text, i18n.language)}</span>
    const href = field.type === 'link' ? safeLink(text) : undefined
    if (!href) return text && <span className="whitespace-pre-line">{text}</span>
    return (
      <a href={href} target="_blank" rel="noreferrer" className="text-primary-text hover:underline">
        <bdi>{text}</bdi>
      </a>
    )
  }
  return (
    <Property
      label={field.label}
      value={field.value ?? null}
      isLink={field.type === 'link' && Boolean(field.value)}
      savesAtOnce={['yes_no', 'choice', 'date'].includes(field.type)}
      onSave={save && ((value) => saveOutcome(save(value)))}
      show={show}
      edit={(look) => <OwnFieldInput {...look} field={field} />}
    />
  )
}
