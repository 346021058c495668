import { useState } from 'react'
import { Combobox } from './Combobox'
import type { Option } from './options'

const zones: Option[] = Intl.supportedValuesOf('timeZone').map((zone) => ({
  value: zone,
  label: zone.replaceAll('_', ' '),
  group: zone.split('/')[0],
}))

const companies: Option[] = ['Nordhem Living', 'Hotel Marés', 'Osteria Bruna', 'Lindqvist Hotels', 'Café Linnea'].map(
  (label) => ({ value: label, label, face: { shape: 'square' } }),
)

export default function ComboboxExamples() {
  const [zone, setZone] = useState<string | null>('Europe/Oslo')
  const [options, setOptions] = useState(companies)
  const [company, setCompany] = useState<string | null>(null)
  const create = (label: string) => {
    setOptions([...options, { value: label, label, face: { shape: 'square' } }])
    setCompany(label)
  }
  return (
    <div className="grid gap-4 sm:grid-cols-2">
      <Combobox label="Time zone" required options={zones} value={zone} onChange={setZone} />
      <Combobox
        label="Company"
        help="A new name can be added."
        options={options}
        value={company}
        onChange={setCompany}
        onCreate={create}
      />
      <Combobox label="Company" problem="Choose a company." options={options} value={null} onChange={setCompany} />
      <Combobox label="Time zone" disabled size="sm" options={zones} value={zone} onChange={setZone} />
    </div>
  )
}
