import { useState } from 'react'
import { FormSection } from './FormSection'
import { SaveBar } from './SaveBar'
import { Switch } from './Switch'
import { TextField } from './TextField'

const saved = { name: 'Halden Ceramics', city: 'Oslo' }

export default function FormSectionExamples() {
  const [form, setForm] = useState(saved)
  const [isOn, setOn] = useState(true)
  return (
    <div>
      <FormSection title="Company" text="Stands on invoices and offers.">
        <TextField label="Name" required value={form.name} onChange={(name) => setForm({ ...form, name })} />
        <TextField label="City" value={form.city} onChange={(city) => setForm({ ...form, city })} />
      </FormSection>
      <FormSection title="Reminders" columns={1}>
        <Switch label="Remind the customer after 7 days" value={isOn} onChange={setOn} />
      </FormSection>
      <SaveBar isChanged={form !== saved} onDiscard={() => setForm(saved)} onSave={() => setForm(saved)} />
    </div>
  )
}
