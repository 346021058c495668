import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { ListRow } from '~/shared/ui/ListRow'
import { cellDisplayText, type Writing } from './cells/cellText'
import { OptionChip } from './cells/OptionChip'
import { type Property, optionOf, type Row, titleOf } from './databases'
import { GroupName } from './table/GroupHeaderRow'
import { groupKey, linesOf } from './table/shownGroups'
import type { ShownRows } from './useRows'

type Props = {
  label: string
  rows: ShownRows
  /** Those that the view shows. */
  properties: Property[]
  grouping: Property | undefined
  writing: Writing
  onOpen: (row: Row) => void
}

const atOnce = 50
const noneFolded: ReadonlySet<string> = new Set()

/** Rows on a phone, each in two lines. They are changed where they open. */
export function PhoneRows({ label, rows, properties, grouping, writing, onOpen }: Props) {
  const { t } = useTranslation('kb')
  const [most, setMost] = useState(atOnce)
  const [title, ...others] = properties
  const state = others.find(({ field_type }) => field_type === 'status')
  const { count, lineAt } = linesOf(rows.count ?? 0, grouping && rows.groups, noneFolded)
  const lines = Array.from({ length: Math.min(count, most) }, (_, index) => lineAt(index))
  return (
    <>
      <ul aria-label={label} className="-mx-4 divide-y border-y">
        {lines.map((line) => {
          if ('group' in line) {
            const { value, count: size } = line.group
            return (
              grouping && (
                <li key={groupKey(value)} className="flex items-center gap-2 px-4 pt-4 pb-2 text-sm">
                  <GroupName value={value} property={grouping} writing={writing} />
                  <span className="tnum text-xs text-muted-foreground">({size})</span>
                </li>
              )
            )
          }
          const row = rows.rowAt(line.place)
          if (!row) return null
          const option = state && optionOf(state, row.properties[state.id])
          const details = others
            .filter((property) => property !== state)
            .map((property) => cellDisplayText(row.properties[property.id], property, writing))
          return (
            <li key={row.id}>
              <ListRow
                title={titleOf(row, title) || t('boardView.untitled', 'Untitled')}
                detail={details.filter(Boolean).join(' · ')}
                badge={option && <OptionChip option={option} isState />}
                onOpen={() => onOpen(row)}
              />
            </li>
          )
        })}
      </ul>
      {count > most && (
        <Button
          variant="ghost"
          size="sm"
          onClick={() => {
            rows.look(0, most + atOnce)
            setMost(most + atOnce)
          }}
        >
          {t('database.more', 'Show more')}
        </Button>
      )}
    </>
  )
}
