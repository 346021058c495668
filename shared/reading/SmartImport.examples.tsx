import { useState } from 'react'
import { TextField } from '~/shared/ui/TextField'
import { SmartImportButton } from './SmartImportButton'

export default function SmartImportExamples() {
  const [name, setName] = useState('')
  return (
    <div className="grid gap-4 sm:grid-cols-2">
      <SmartImportButton
        entityType="company"
        fields={{ name: 'Name' }}
        existingFormData={{ name }}
        onFieldsExtracted={(values) => setName(values.name ?? name)}
      />
      <TextField label="Name" value={name} onChange={setName} />
    </div>
  )
}
