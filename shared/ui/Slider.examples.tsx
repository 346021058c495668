import { useState } from 'react'
import { Slider } from './Slider'

export default function SliderExamples() {
  const [share, setShare] = useState(40)
  return (
    <div className="grid gap-4">
      <Slider label="Discount" unit="%" value={share} onChange={setShare} />
      <Slider label="Opacity" size="sm" unit="%" value={share} onChange={setShare} />
      <Slider label="Line" size="sm" min={0.5} max={3} step={0.1} value={1.2} onChange={() => {}} />
      <Slider label="Volume" help="Muted by the host." disabled value={20} onChange={setShare} />
    </div>
  )
}
