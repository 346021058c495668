import { useState } from 'react'
import { Tabs } from './Tabs'

const views = [
  { value: 'all', label: 'All', count: 128 },
  { value: 'draft', label: 'Draft', count: 6 },
  { value: 'sent', label: 'Sent', count: 31 },
  { value: 'overdue', label: 'Overdue', count: 2, isUnread: true },
  { value: 'paid', label: 'Paid', count: 84 },
  { value: 'cancelled', label: 'Cancelled', count: 5 },
]

export default function TabsExamples() {
  const [view, setView] = useState('all')
  return (
    <div className="grid gap-4 [--ground:hsl(var(--card))]">
      <Tabs label="Invoices" tabs={views} value={view} onChange={setView} />
      <Tabs label="Panel" variant="segmented" tabs={views.slice(0, 3)} value={view} onChange={setView} />
      <div className="w-48">
        <Tabs label="Narrow panel" variant="segmented" tabs={views} value={view} onChange={setView} />
      </div>
    </div>
  )
}
