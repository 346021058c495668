import { useState } from 'react'
import { Button } from './Button'
import { Checkbox } from './Checkbox'
import { Combobox } from './Combobox'
import { ConfirmDialog } from './ConfirmDialog'
import { DatePicker } from './DatePicker'
import { Dialog } from './Dialog'
import { MoneyField } from './MoneyField'
import { NumberField } from './NumberField'
import type { Option } from './options'
import { Select } from './Select'
import { Sheet } from './Sheet'
import { showToast } from './showToast'
import { Textarea } from './Textarea'
import { TextField } from './TextField'

const companies: Option[] = ['Nordhem Living', 'Hotel Marés', 'Osteria Bruna'].map((label) => ({
  value: label,
  label,
  face: { shape: 'square' },
}))
const people: Option[] = ['Ingrid Solberg', 'Henrik Dahl'].map((label) => ({ value: label, label, face: {} }))
const stages: Option[] = [
  { value: 'lead', label: 'Lead', tone: 'blue' },
  { value: 'won', label: 'Won', tone: 'green' },
]

function DealFields({ name, onName }: { name: string; onName: (name: string) => void }) {
  const [company, setCompany] = useState<string | null>('Nordhem Living')
  const [contact, setContact] = useState<string | null>('Ingrid Solberg')
  const [value, setValue] = useState<number | null>(24000)
  const [currency, setCurrency] = useState('EUR')
  const [stage, setStage] = useState('lead')
  const [closes, setCloses] = useState<string | null>('2026-05-08')
  const [probability, setProbability] = useState<number | null>(20)
  const [notes, setNotes] = useState('')
  return (
    <div className="grid gap-4 sm:grid-cols-2">
      <div className="sm:col-span-2">
        <TextField label="Name" required value={name} onChange={onName} />
      </div>
      <Combobox label="Company" options={companies} value={company} onChange={setCompany} />
      <Combobox label="Contact" options={people} value={contact} onChange={setContact} />
      <MoneyField
        label="Value"
        value={value}
        onChange={setValue}
        currency={currency}
        currencies={['EUR', 'NOK', 'SEK', 'DKK', 'GBP', 'USD', 'CHF', 'PLN', 'CZK', 'HUF', 'JPY', 'CAD']}
        onCurrencyChange={setCurrency}
      />
      <Select label="Stage" options={stages} value={stage} onChange={setStage} />
      <DatePicker
        label="Expected close date"
        problem="Choose today or a later date."
        value={closes}
        onChange={setCloses}
      />
      <NumberField
        label="Probability"
        help="Used for the weighted pipeline."
        unit="%"
        value={probability}
        onChange={setProbability}
      />
      <div className="sm:col-span-2">
        <Textarea label="Notes" placeholder="What does the customer need?" value={notes} onChange={setNotes} />
      </div>
    </div>
  )
}

export default function DialogExamples() {
  const [open, setOpen] = useState<'dialog' | 'confirm' | 'end' | 'beside' | 'bottom'>()
  const [name, setName] = useState('')
  const [isRepeated, setRepeated] = useState(false)
  const close = () => setOpen(undefined)
  return (
    <div className="flex flex-wrap gap-2">
      <Button onClick={() => setOpen('dialog')}>Dialog</Button>
      <Button onClick={() => setOpen('confirm')}>Confirm</Button>
      <Button onClick={() => setOpen('end')}>Sheet</Button>
      <Button onClick={() => setOpen('beside')}>Sheet beside the page</Button>
      <Button onClick={() => setOpen('bottom')}>Sheet from below</Button>
      <Dialog
        isOpen={open === 'dialog'}
        title="New Deal"
        onClose={close}
        action={{ label: 'Create deal', onClick: close, disabled: name === '' }}
        footer={<Checkbox label="Create another" value={isRepeated} onChange={setRepeated} />}
      >
        <DealFields name={name} onName={setName} />
      </Dialog>
      <ConfirmDialog
        isOpen={open === 'confirm'}
        title="Delete Autumn glazes?"
        text="Its four pages and six versions are deleted for everyone. This cannot be undone."
        action="Delete"
        onConfirm={() => {
          close()
          showToast({ title: 'Design deleted' })
        }}
        onClose={close}
      />
      <Sheet
        isOpen={open === 'end' || open === 'beside' || open === 'bottom'}
        side={open === 'bottom' ? 'bottom' : 'end'}
        isModal={open !== 'beside'}
        title="Catch up"
        onClose={close}
        footer={<Button onClick={close}>Done</Button>}
      >
        <p className="p-4 text-sm">Ingrid Solberg replied to Price list and delivery plan.</p>
      </Sheet>
    </div>
  )
}
