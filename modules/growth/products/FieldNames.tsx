import { PencilLine } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Popover } from '~/shared/ui/Popover'
import { TextField } from '~/shared/ui/TextField'
import { namedFields, type FieldLabels } from './products'
import { useFieldLabel } from './useFieldLabel'

type Props = { labels: FieldLabels; onChange: (labels: FieldLabels) => void; onClose?: () => void }

/** Calls fields by the words of the trade: "Range" in place of "Category". */
export function FieldNames({ labels, onChange, onClose }: Props) {
  const { t } = useTranslation('products')
  const usual = useFieldLabel({})
  const title = t('names.title', 'Rename fields')
  return (
    <Popover
      side="top"
      label={title}
      onOpenChange={(isOpen) => !isOpen && onClose?.()}
      trigger={
        <Button variant="ghost" size="sm" icon={PencilLine}>
          {title}
        </Button>
      }
    >
      <div className="grid gap-3">
        {namedFields.map((field) => (
          <TextField
            key={field}
            label={usual(field)}
            placeholder={usual(field)}
            autoComplete="off"
            value={labels[field] ?? ''}
            onChange={(label) => onChange({ ...labels, [field]: label })}
          />
        ))}
      </div>
    </Popover>
  )
}
