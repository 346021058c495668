import { Mail, Send } from 'lucide-react'
import { useState } from 'react'
import { DropdownSelect } from './DropdownSelect'
import { SplitButton } from './SplitButton'

const entries = [{ label: 'Send later', icon: Mail }, { label: 'Send a test to me' }]
const spans = ['This month', 'This quarter', 'This year'].map((label) => ({ value: label, label }))

export default function SplitButtonExamples() {
  const [span, setSpan] = useState('This month')
  return (
    <div className="flex flex-wrap items-center gap-2">
      <SplitButton variant="primary" icon={Send} onClick={() => {}} entries={entries}>
        Send invoice
      </SplitButton>
      <SplitButton size="sm" onClick={() => {}} entries={entries}>
        Send
      </SplitButton>
      <SplitButton loading onClick={() => {}} entries={entries}>
        Send
      </SplitButton>
      <DropdownSelect label="Span" options={spans} value={span} onChange={setSpan} />
    </div>
  )
}
