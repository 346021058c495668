import { useState } from 'react'
import { ColorPicker } from './ColorPicker'

const swatches = [
  { value: '#33483F', label: 'Pine' },
  { value: '#B9563A', label: 'Terracotta' },
  { value: '#C8913A', label: 'Ochre' },
  { value: '#31558C', label: 'Cobalt' },
  { value: '#9FB8B2', label: 'Celadon' },
  { value: '#ECDCC6', label: 'Sand' },
]

export default function ColorPickerExamples() {
  const [color, setColor] = useState('#33483f')
  return (
    <div className="grid gap-4 sm:grid-cols-2">
      <ColorPicker label="Accent" swatches={swatches} value={color} onChange={setColor} />
      <ColorPicker label="Shadow" withOpacity size="sm" value="#12172680" onChange={setColor} />
      <ColorPicker label="Text colour" hideLabel onlySwatch swatches={swatches} value={color} onChange={setColor} />
      <ColorPicker label="Ground" disabled value="#ecdcc6" onChange={setColor} />
    </div>
  )
}
