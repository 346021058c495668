import { CalendarDays, ChartNoAxesGantt, Table2 } from 'lucide-react'
import { useState } from 'react'
import type { Option } from './options'
import { Select } from './Select'

const countries: Option[] = [
  { value: '', label: 'Not known' },
  ...['Denmark', 'Finland', 'Iceland', 'Norway', 'Sweden'].map((label) => ({ value: label, label, group: 'Nordics' })),
  ...['Estonia', 'Latvia', 'Lithuania'].map((label) => ({ value: label, label, group: 'Baltics' })),
]

const stages: Option[] = [
  { value: 'lead', label: 'Lead', tone: 'neutral', note: '5' },
  { value: 'offer', label: 'Offer sent', tone: 'blue', note: '3' },
  { value: 'won', label: 'Won', tone: 'green', note: '3' },
  { value: 'lost', label: 'Lost', tone: 'red', disabled: true },
]

const views: Option[] = [
  { value: 'table', label: 'Table', icon: Table2 },
  { value: 'calendar', label: 'Calendar', icon: CalendarDays },
  { value: 'timeline', label: 'Timeline', icon: ChartNoAxesGantt },
]

export default function SelectExamples() {
  const [country, setCountry] = useState<string>()
  const [stage, setStage] = useState<string | undefined>('lead')
  const [view, setView] = useState<string | undefined>('table')
  return (
    <div className="grid gap-4 sm:grid-cols-2">
      <Select label="Country" required options={countries} value={country} onChange={setCountry} />
      <Select label="Stage" options={stages} value={stage} onChange={setStage} help="Moves the deal on the board." />
      <Select label="Country" problem="Choose a country." options={countries} value={undefined} onChange={setCountry} />
      <Select label="Stage" disabled options={stages} value={stage} onChange={setStage} />
      <Select label="View" size="lg" options={views} value={view} onChange={setView} />
      <div className="flex flex-wrap items-end gap-2">
        <Select label="View" hideLabel size="sm" options={views} value={view} onChange={setView} />
        <Select label="View" hideLabel size="sm" inset options={views} value={view} onChange={setView} />
      </div>
    </div>
  )
}
