import { Plus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Popover } from '~/shared/ui/Popover'
import { ownFieldTypes, type OwnFieldType } from './ownFields'

type Props = {
  onAdd: (type: OwnFieldType) => void
  /** Below the fields of a product's page; otherwise it stands above those of the form. */
  isFooter?: boolean
}

/** Adds a field of a type that the person chooses. */
export function FieldTypeMenu({ onAdd, isFooter = false }: Props) {
  const { t } = useTranslation('products')
  const title = t('customFields.addFieldType', 'Add field type')
  return (
    <Popover
      side="top"
      label={title}
      trigger={
        <Button variant="ghost" size="sm" icon={Plus}>
          {t('own.add', 'Add field')}
        </Button>
      }
    >
      {(close) => (
        <>
          <h3 className="mb-1 px-2 text-xs font-medium text-subtle-foreground">{title}</h3>
          {(Object.keys(ownFieldTypes) as OwnFieldType[]).map((type) => {
            const { icon: Icon, label, description } = ownFieldTypes[type]
            return (
              <button
                key={type}
                type="button"
                data-testid={`${isFooter ? 'footer-add-field' : 'add-field-type'}-${type}`}
                onClick={() => {
                  close()
                  onAdd(type)
                }}
                className="ring-inset-focus flex h-8 w-full items-center gap-2.5 rounded-sm px-2 text-start hover:bg-accent pointer-coarse:h-11"
              >
                <Icon size={16} className="text-muted-foreground" aria-hidden />
                <span className="flex-1">{t(label.key, label.english)}</span>
                <span className="text-xs text-subtle-foreground">{t(description.key, description.english)}</span>
              </button>
            )
          })}
        </>
      )}
    </Popover>
  )
}
