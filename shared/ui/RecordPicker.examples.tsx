import { useState } from 'react'
import type { Option } from './options'
import { RecordPicker } from './RecordPicker'

const companies = ['Nordhem Living', 'Hotel Marés', 'Osteria Bruna', 'Lindqvist Hotels', 'Café Linnea']

async function findCompanies(text: string): Promise<Option[]> {
  await new Promise((resolve) => setTimeout(resolve, 400))
  if (text === 'fail') throw new Error('The connection was lost')
  return companies
    .filter((name) => name.toLowerCase().includes(text.toLowerCase()))
    .map((name) => ({ value: name, label: name, face: { shape: 'square' } }))
}

export default function RecordPickerExamples() {
  const [company, setCompany] = useState<Option | null>(null)
  const [several, setSeveral] = useState<Option[]>([])
  return (
    <div className="grid gap-4 sm:grid-cols-2">
      <RecordPicker
        label="Customer"
        help="Searched by the server; “fail” fails."
        find={findCompanies}
        value={company}
        onChange={setCompany}
      />
      <RecordPicker label="Partners" multiple find={findCompanies} value={several} onChange={setSeveral} />
    </div>
  )
}
