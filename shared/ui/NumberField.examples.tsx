import { useState } from 'react'
import { NumberField } from './NumberField'

export default function NumberFieldExamples() {
  const [share, setShare] = useState<number | null>(20)
  const [width, setWidth] = useState<number | null>(760)
  return (
    <div className="grid gap-4 sm:grid-cols-2">
      <NumberField
        label="Probability"
        help="Used for the weighted pipeline."
        unit="%"
        min={0}
        max={100}
        value={share}
        onChange={setShare}
      />
      <NumberField label="Pieces" problem="There are 12 in stock." size="lg" value={60} onChange={setShare} />
      <div className="grid grid-cols-2 gap-2">
        <NumberField label="W" inset value={width} onChange={setWidth} min={0} />
        <NumberField label="Line" inset unit="%" value={share} onChange={setShare} />
      </div>
      <NumberField label="Size" size="sm" disabled value={112} onChange={setShare} />
    </div>
  )
}
