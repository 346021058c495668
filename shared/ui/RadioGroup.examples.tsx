import { useState } from 'react'
import { RadioGroup } from './RadioGroup'

const options = [
  { value: 'team', label: 'Everyone in the workspace', note: 'Also those who join later.' },
  { value: 'group', label: 'Some groups', note: 'Studio, Sales or Shop.' },
  { value: 'me', label: 'Only me', disabled: true },
]

export default function RadioGroupExamples() {
  const [who, setWho] = useState('team')
  const short = options.map(({ value, label }) => ({ value, label }))
  return (
    <div className="grid gap-4">
      <RadioGroup label="Who can open it" options={options} value={who} onChange={setWho} />
      <RadioGroup
        label="Who can edit it"
        required
        problem="Choose one."
        options={short}
        value={null}
        onChange={setWho}
      />
    </div>
  )
}
