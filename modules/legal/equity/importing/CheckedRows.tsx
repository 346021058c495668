import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DataTable, type TableColumn } from '~/shared/ui/DataTable'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { useShareFormat } from '~/modules/legal/equity/useEquity'
import type { CheckedRow } from './checkedImport'
import { outcomes, reasons } from './reasons'

type Outcome = CheckedRow['outcome']
const order: Outcome[] = ['new', 'changed', 'same', 'left']

/** Each row of the files with what will happen to it. */
export function CheckedRows({ rows }: { rows: CheckedRow[] }) {
  const { t } = useTranslation('equity')
  const { count } = useShareFormat()
  const [chosen, setChosen] = useState<Outcome>()
  const numbers = new Map<Outcome, number>()
  for (const { outcome } of rows) numbers.set(outcome, (numbers.get(outcome) ?? 0) + 1)
  const present = order.filter((outcome) => numbers.has(outcome))
  const outcome = chosen && numbers.has(chosen) ? chosen : present[0]
  const wordOf = (one: Outcome) => t(outcomes[one].label.key, outcomes[one].label.english)
  const whyOf = ({ reason }: CheckedRow) => reason && t(reasons[reason].key, reasons[reason].english)
  const placeOf = ({ file, line }: CheckedRow) => t('move.place', 'Line {{line}}, {{file}}', { file, line })
  const badgeOf = (row: CheckedRow) => (
    <StatusBadge status={row.outcome} label={wordOf(row.outcome)} variant={outcomes[row.outcome].tone} />
  )
  const columns: TableColumn<CheckedRow>[] = [
    { id: 'name', label: t('name', 'Name'), width: 180, grow: 1, cell: ({ name }) => name || '—' },
    { id: 'class', label: t('class.title', 'Class'), width: 100, cell: ({ className }) => className ?? '—' },
    {
      id: 'shares',
      label: t('shares', 'Shares'),
      width: 100,
      isEnd: true,
      cell: ({ shares }) => (shares ? count(shares) : '—'),
    },
    { id: 'outcome', label: t('move.happens', 'What happens'), width: 120, stays: true, cell: badgeOf },
    {
      id: 'why',
      label: t('move.why.title', 'Why'),
      width: 260,
      grow: 2,
      stays: true,
      cell: (row) => whyOf(row) ?? '—',
    },
    { id: 'place', label: t('move.where', 'Where it stands'), width: 200, grow: 1, cell: placeOf },
  ]
  if (!outcome) return null
  return (
    <section className="grid grid-cols-[minmax(0,1fr)] gap-3">
      <SegmentedRadioGroup
        size="sm"
        hideLabel
        label={t('move.happens', 'What happens')}
        options={present.map((value) => ({ value, label: `${wordOf(value)} ${count(numbers.get(value) ?? 0)}` }))}
        value={outcome}
        onChange={setChosen}
      />
      <div className="flex max-h-128 flex-col max-md:overflow-y-auto">
        <DataTable
          label={t('move.rowsTitle', 'Rows of the files')}
          rows={rows.filter((row) => row.outcome === outcome)}
          columns={columns}
          nameOf={({ name }) => name}
          listRow={(row) => ({ title: row.name || '—', detail: whyOf(row) ?? placeOf(row), badge: badgeOf(row) })}
        />
      </div>
    </section>
  )
}
