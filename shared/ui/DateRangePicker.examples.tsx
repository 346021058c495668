import { useState } from 'react'
import { DateRangePicker } from './DateRangePicker'

export default function DateRangePickerExamples() {
  const [issued, setIssued] = useState<{ from: string | null; to: string | null }>({
    from: '2026-05-04',
    to: '2026-05-14',
  })
  return (
    <div className="grid gap-4">
      <DateRangePicker label="Issued" value={issued} onChange={setIssued} />
      <DateRangePicker label="Since" size="sm" value={{ from: '2026-03-15', to: null }} onChange={setIssued} />
    </div>
  )
}
