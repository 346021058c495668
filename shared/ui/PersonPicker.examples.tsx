import { useState } from 'react'
import { PersonPicker } from './PersonPicker'

const people = [
  { id: '1', name: 'Maya Okafor', note: 'Owner' },
  { id: '2', name: 'Jonas Lind', note: 'Sales' },
  { id: '3', name: 'Priya Raman', note: 'Sales' },
  { id: '4', name: 'Aiko Maeda', note: 'Glazes' },
]

export default function PersonPickerExamples() {
  const [owner, setOwner] = useState<string | null>('2')
  const [team, setTeam] = useState(['1', '4'])
  return (
    <div className="grid gap-4 sm:grid-cols-2">
      <PersonPicker label="Owner" people={people} value={owner} onChange={setOwner} />
      <PersonPicker label="Team" multiple people={people} value={team} onChange={setTeam} />
    </div>
  )
}
