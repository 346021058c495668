import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { ListRow } from '~/shared/ui/ListRow'
import { cellDisplayText, type Writing } from './cells/cellText'
import { OptionChip } from './cells/OptionChip'
import { type Property, optionOf, type Row, titleOf } from './databases'
import type { ShownRows } from './useRows'

type Props = { label: string; rows: ShownRows; properties: Property[]; writing: Writing; onOpen: (row: Row) => void }

const atOnce = 50

/** Rows on a phone, each in two lines. They are changed where they open. */
export function PhoneRows({ label, rows, properties, writing, onOpen }: Props) {
  const { t } = useTranslation('kb')
  const [most, setMost] = useState(atOnce)
  const [title, ...others] = properties
  const state = others.find(({ field_type }) => field_type === 'status')
  const shown = Array.from({ length: Math.min(rows.count ?? 0, most) }, (_, place) => rows.rowAt(place))
  return (
    <>
      <ul aria-label={label} className="-mx-4 divide-y border-y">
        {shown.map((row) => {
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
      {(rows.count ?? 0) > most && (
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
