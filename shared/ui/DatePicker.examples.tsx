import { useState } from 'react'
import type { DaySpan } from './Calendar'
import { DatePicker } from './DatePicker'
import { DateRangePicker } from './DateRangePicker'
import { TimeField } from './TimeField'

export default function DatePickerExamples() {
  const [day, setDay] = useState<string | null>('2026-05-14')
  const [time, setTime] = useState<string | null>('09:30')
  const [span, setSpan] = useState<DaySpan>({ from: '2026-05-04', to: '2026-05-14' })
  return (
    <div className="grid gap-4 sm:grid-cols-2">
      <DatePicker label="Due" value={day} onChange={setDay} help="May 14, tomorrow, Friday" />
      <TimeField label="Starts" value={time} onChange={setTime} />
      <DatePicker label="Expected close date" value={day} onChange={setDay} problem="Choose today or a later date." />
      <DatePicker label="Sent" disabled size="sm" value={day} onChange={setDay} />
      <div className="sm:col-span-2">
        <DateRangePicker label="Issued" value={span} onChange={setSpan} />
      </div>
    </div>
  )
}
