import { useState } from 'react'
import { Combobox } from './Combobox'
import { MultiSelect } from './MultiSelect'
import type { Option } from './options'
import { PersonPicker } from './PersonPicker'
import { RecordPicker } from './RecordPicker'
import { TagInput } from './TagInput'

const zones: Option[] = Intl.supportedValuesOf('timeZone').map((zone) => ({
  value: zone,
  label: zone.replaceAll('_', ' '),
  group: zone.split('/')[0],
}))

const companies: Option[] = ['Nordhem Living', 'Hotel Marés', 'Osteria Bruna', 'Lindqvist Hotels', 'Café Linnea'].map(
  (label) => ({ value: label, label, face: { shape: 'square' } }),
)

const people = [
  { id: '1', name: 'Maya Okafor', note: 'Owner' },
  { id: '2', name: 'Jonas Lind', note: 'Sales' },
  { id: '3', name: 'Priya Raman', note: 'Sales' },
  { id: '4', name: 'Aiko Maeda', note: 'Glazes' },
]

async function findCompanies(text: string): Promise<Option[]> {
  await new Promise((resolve) => setTimeout(resolve, 400))
  return companies.filter((company) => company.label.toLowerCase().includes(text.toLowerCase()))
}

export default function ComboboxExamples() {
  const [zone, setZone] = useState<string | null>('Europe/Oslo')
  const [made, setMade] = useState<Option[]>(companies)
  const [company, setCompany] = useState<string | null>(null)
  const [markets, setMarkets] = useState<string[]>(['Europe/Oslo', 'Europe/Rome'])
  const [owner, setOwner] = useState<string | null>('2')
  const [team, setTeam] = useState<string[]>(['1', '4'])
  const [record, setRecord] = useState<Option | null>(null)
  const [tags, setTags] = useState<string[]>(['Tableware', 'Spring fair'])
  const create = (label: string) => {
    setMade([...made, { value: label, label, face: { shape: 'square' } }])
    setCompany(label)
  }
  return (
    <div className="grid gap-4 sm:grid-cols-2">
      <Combobox label="Time zone" required options={zones} value={zone} onChange={setZone} />
      <Combobox
        label="Company"
        help="A new name can be added."
        options={made}
        value={company}
        onChange={setCompany}
        onCreate={create}
      />
      <Combobox label="Company" problem="Choose a company." options={made} value={null} onChange={setCompany} />
      <Combobox label="Time zone" disabled size="sm" options={zones} value={zone} onChange={setZone} />
      <MultiSelect label="Markets" options={zones} value={markets} onChange={setMarkets} />
      <PersonPicker label="Team" multiple people={people} value={team} onChange={setTeam} />
      <PersonPicker label="Owner" people={people} value={owner} onChange={setOwner} />
      <RecordPicker label="Customer" find={findCompanies} value={record} onChange={setRecord} />
      <TagInput label="Tags" help="Enter ends a tag." value={tags} onChange={setTags} />
    </div>
  )
}
