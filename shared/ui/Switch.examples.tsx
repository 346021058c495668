import { useState } from 'react'
import { Switch } from './Switch'

export default function SwitchExamples() {
  const [isOn, setOn] = useState(true)
  return (
    <div className="grid gap-4">
      <Switch label="Remind the customer after 7 days" value={isOn} onChange={setOn} />
      <Switch
        label="Weekly summary"
        help="Arrives on Monday morning, with what changed since the last one."
        value={!isOn}
        onChange={() => setOn(!isOn)}
      />
      <Switch label="Two-step sign-in" help="Required in this workspace." disabled value onChange={setOn} />
      <Switch label="Shadow" hideLabel value={isOn} onChange={setOn} />
    </div>
  )
}
