import { useState } from 'react'
import { RangeTrack } from './RangeTrack'

export default function RangeTrackExamples() {
  const [part, setPart] = useState({ start: 2, end: 9 })
  return <RangeTrack startLabel="Beginning" endLabel="End" value={part} onChange={setPart} max={12} />
}
