import { useState } from 'react'
import { DatePicker } from './DatePicker'

export default function DatePickerExamples() {
  const [day, setDay] = useState<string | null>('2026-05-14')
  return (
    <div className="grid gap-4 sm:grid-cols-2">
      <DatePicker label="Due" value={day} onChange={setDay} help="May 14, tomorrow, Friday" />
      <DatePicker label="Expected close date" value={day} onChange={setDay} problem="Choose today or a later date." />
      <DatePicker label="In May" required min="2026-05-01" max="2026-05-31" value={day} onChange={setDay} />
      <DatePicker label="Sent" disabled size="sm" value={day} onChange={setDay} />
    </div>
  )
}
