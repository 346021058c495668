import { Plus, RefreshCw } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'

export type DataField = { label: string; value: string }

type Props = {
  field: DataField
  canReplace: boolean
  replaceTooltip: string
  onAdd: (field: DataField) => void
  onReplace: (field: DataField) => void
}

/** One known value: a click puts it on the page. */
export function DataFieldCard({ field, canReplace, replaceTooltip, onAdd, onReplace }: Props) {
  const { t } = useTranslation('editor')
  return (
    <li className="group relative flex rounded-md border bg-card hover:bg-hover">
      <button type="button" onClick={() => onAdd(field)} className="grid min-w-0 flex-1 gap-0.5 px-3 py-2 text-start">
        <span dir="auto" className="line-clamp-3 text-sm wrap-anywhere">
          {field.value}
        </span>
        <span className="truncate text-xs text-muted-foreground">{field.label}</span>
      </button>
      <span className="flex shrink-0 items-center pe-1 pointer-fine:opacity-0 pointer-fine:group-focus-within:opacity-100 pointer-fine:group-hover:opacity-100">
        {canReplace && (
          <IconButton size="sm" icon={RefreshCw} label={replaceTooltip} onClick={() => onReplace(field)} />
        )}
        <IconButton
          size="sm"
          icon={Plus}
          label={t('panels.redfin.add', 'Add {{label}}', { label: field.label })}
          onClick={() => onAdd(field)}
        />
      </span>
    </li>
  )
}
