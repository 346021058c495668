import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Select } from '~/shared/ui/Select'
import { kindLooks } from './kindLooks'
import type { MergeField, MergeMatching } from './matchColumns'
import type { MergeTable } from './mergeTable'
import { rankMergeColumns } from './valueShapes'

type Props = {
  fields: MergeField[]
  table: MergeTable
  matching: MergeMatching
  onChange: (matching: MergeMatching) => void
}

const none = ''
/** No column is called so. */
const columnOf = (value: string) => value.slice(1)

/** For each field the column that fills it. Those that suit its kind stand first. */
export function ColumnMatching({ fields, table: { columns, rows }, matching, onChange }: Props) {
  const { t } = useTranslation('common')
  // Of each column the first value that it has.
  const sample = Object.fromEntries(
    columns.map((column) => [column, rows.slice(0, 50).find((row) => row[column])?.[column] ?? '']),
  )
  const choose = (tag: string, value: string) => {
    const { [tag]: _former, ...others } = matching
    onChange(value === none ? others : { ...others, [tag]: columnOf(value) })
  }
  return (
    <ul className="grid gap-4">
      {fields.map(({ tag, kind, name }) => {
        const { recommended, other } = rankMergeColumns(columns, kind, sample)
        const optionOf = (group: string) => (column: string) => ({
          value: `=${column}`,
          label: column || t('merge.unnamed', 'Without a name'),
          note: <span className="block max-w-28 truncate">{sample[column]}</span>,
          group,
        })
        const { icon: Icon } = kindLooks[kind]
        const column = matching[tag]
        return (
          <li key={tag} className="grid grid-cols-[1.25rem_minmax(0,1fr)] items-start gap-x-2">
            <Icon size={16} className="mt-0.5 text-muted-foreground" aria-hidden />
            <Select
              label={name || tag}
              options={[
                { value: none, label: t('merge.keep', 'Leave as it is') },
                ...recommended.map(optionOf(t('merge.suits', 'Good matches'))),
                ...other.map(optionOf(t('merge.others', 'Other columns'))),
              ]}
              value={column === undefined ? none : `=${column}`}
              onChange={(value) => choose(tag, value)}
              help={column === undefined ? undefined : sample[column]?.slice(0, 80)}
            />
          </li>
        )
      })}
    </ul>
  )
}
