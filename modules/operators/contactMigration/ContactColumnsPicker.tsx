import { Columns3 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Popover } from '~/shared/ui/Popover'
import { contactColumns } from './contactColumns'

type Props = { visibleColumns: string[]; onColumnsChange: (ids: string[]) => void }

/** Which columns the contacts show. They keep their order, however they are ticked. */
export function ContactColumnsPicker({ visibleColumns, onColumnsChange }: Props) {
  const { t } = useTranslation('admin')
  const change = (id: string, isShown: boolean) =>
    onColumnsChange(
      isShown
        ? contactColumns.map((column) => column.id).filter((one) => one === id || visibleColumns.includes(one))
        : visibleColumns.filter((one) => one !== id),
    )
  const title = t('migration.visibleColumns', 'Visible Columns')
  return (
    <Popover
      label={title}
      align="end"
      trigger={
        <Button size="sm" icon={Columns3}>
          {t('common:columns', 'Columns')}
        </Button>
      }
    >
      <h2 className="mb-3 text-xs font-medium text-subtle-foreground">{title}</h2>
      <div className="grid gap-2.5">
        {contactColumns.map(({ id, label }) => (
          <Checkbox
            key={id}
            label={t(label.key, label.english)}
            value={visibleColumns.includes(id)}
            onChange={(isShown) => change(id, isShown)}
          />
        ))}
      </div>
    </Popover>
  )
}
