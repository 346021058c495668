import { useState } from 'react'
import { MultiSelect } from './MultiSelect'
import type { Option } from './options'

const statuses: Option[] = [
  { value: 'draft', label: 'Draft', tone: 'neutral' },
  { value: 'sent', label: 'Sent', tone: 'blue' },
  { value: 'paid', label: 'Paid', tone: 'green' },
  { value: 'overdue', label: 'Overdue', tone: 'red' },
]

export default function MultiSelectExamples() {
  const [chosen, setChosen] = useState(['sent', 'overdue'])
  return (
    <div className="grid gap-4 sm:grid-cols-2">
      <MultiSelect label="Status" options={statuses} value={chosen} onChange={setChosen} />
      <MultiSelect label="Status" problem="Choose one or more." options={statuses} value={[]} onChange={setChosen} />
      <MultiSelect label="Status" size="lg" options={statuses} value={chosen} onChange={setChosen} />
      <MultiSelect label="Status" size="sm" disabled options={statuses} value={chosen} onChange={setChosen} />
    </div>
  )
}
