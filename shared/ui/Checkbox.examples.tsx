import { useState } from 'react'
import { Checkbox } from './Checkbox'

export default function CheckboxExamples() {
  const [chosen, setChosen] = useState<string[]>(['Plates'])
  const goods = ['Plates', 'Bowls', 'Cups']
  const all = chosen.length === goods.length
  const toggle = (name: string) => (isOn: boolean) =>
    setChosen(isOn ? [...chosen, name] : chosen.filter((other) => other !== name))
  return (
    <div className="grid justify-items-start gap-3">
      <Checkbox
        label="Everything"
        value={all || (chosen.length > 0 && 'mixed')}
        onChange={(isOn) => setChosen(isOn ? goods : [])}
      />
      {goods.map((name) => (
        <Checkbox key={name} label={name} value={chosen.includes(name)} onChange={toggle(name)} />
      ))}
      <Checkbox label="Send a copy to me" help="To maya@halden.example" value={false} onChange={() => {}} />
      <Checkbox label="Not now" disabled value onChange={() => {}} />
      <Checkbox label="I have read the terms" aria-invalid value={false} onChange={() => {}} />
      <Checkbox label="Select INV-2067" hideLabel value onChange={() => {}} />
      <Checkbox label="Order cobalt oxide" isRound value onChange={() => {}} />
    </div>
  )
}
