import { SquareKanban, Table2 } from 'lucide-react'
import { useState } from 'react'
import type { Option } from './options'
import { SegmentedRadioGroup } from './SegmentedRadioGroup'

const spans: Option[] = ['Day', 'Week', 'Month'].map((label) => ({ value: label, label }))
const views: Option[] = [
  { value: 'table', label: 'Table', icon: Table2 },
  { value: 'board', label: 'Board', icon: SquareKanban },
]

export default function SegmentedRadioGroupExamples() {
  const [span, setSpan] = useState('Week')
  const [view, setView] = useState('board')
  return (
    <div className="grid gap-4">
      <SegmentedRadioGroup label="Span" hideLabel options={spans} value={span} onChange={setSpan} />
      <SegmentedRadioGroup label="Span" hideLabel size="sm" options={spans} value={span} onChange={setSpan} />
      <SegmentedRadioGroup label="Opens as" help="For everyone." options={views} value={view} onChange={setView} />
      <SegmentedRadioGroup label="Span" hideLabel disabled options={spans} value={span} onChange={setSpan} />
    </div>
  )
}
