import { useState } from 'react'
import { Textarea } from './Textarea'

export default function TextareaExamples() {
  const [notes, setNotes] = useState('')
  return (
    <div className="grid gap-4">
      <Textarea label="Notes" placeholder="What does the customer need?" value={notes} onChange={setNotes} />
      <Textarea label="Reply" rows={1} help="It grows as you write." value={notes} onChange={setNotes} />
      <Textarea label="Reason" required problem="Say why." size="lg" rows={2} value="" onChange={setNotes} />
      <Textarea label="Terms" disabled rows={2} value="Delivered within six weeks." onChange={setNotes} />
    </div>
  )
}
