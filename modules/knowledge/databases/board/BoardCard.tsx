import { useTranslation } from '~/packages/core/languages/useTranslation'
import { cellDisplayText, type Writing } from '~/modules/knowledge/databases/cells/cellText'
import { type Property, type Row, titleOf } from '~/modules/knowledge/databases/databases'

type Props = { row: Row; titleProperty: Property | undefined; previewProperties: Property[]; writing: Writing }

/** A row on a board: its title, and what stands in the first columns that have something to say. */
export function BoardCard({ row, titleProperty, previewProperties, writing }: Props) {
  const { t } = useTranslation('kb')
  const previews = previewProperties.flatMap((property) => {
    const text = cellDisplayText(row.properties[property.id], property, writing)
    return text ? [{ id: property.id, text, name: property.name }] : []
  })
  return (
    <>
      <span className="block truncate pe-6 text-sm font-medium">
        {titleOf(row, titleProperty) || t('boardView.untitled', 'Untitled')}
      </span>
      {/* Two lines: all cards are of one height. */}
      {previews.slice(0, 2).map(({ id, text, name }) => (
        <span key={id} title={name} className="mt-1 block truncate text-xs text-muted-foreground">
          {text}
        </span>
      ))}
    </>
  )
}
