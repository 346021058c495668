import { useState } from 'react'
import { TimeField } from './TimeField'

export default function TimeFieldExamples() {
  const [time, setTime] = useState<string | null>('09:30')
  return (
    <div className="grid gap-4 sm:grid-cols-2">
      <TimeField label="Starts" value={time} onChange={setTime} />
      <TimeField label="Ends" required problem="It ends before it starts." value="09:00" onChange={setTime} />
    </div>
  )
}
