import { Mail } from 'lucide-react'
import { useState } from 'react'
import { TextField } from './TextField'

export default function TextFieldExamples() {
  const [name, setName] = useState('Halden Ceramics')
  return (
    <div className="grid gap-4 sm:grid-cols-2">
      <TextField label="Company name" required value={name} onChange={setName} />
      <TextField label="VAT number" value="NO 92" onChange={setName} problem="Enter nine digits after NO." />
      <TextField label="Email address" size="lg" prefix={<Mail size={16} />} value="" onChange={setName} />
      <TextField label="Web address" size="sm" suffix=".halden.example" value="shop" onChange={setName} />
      <TextField label="Number" disabled help="Given when it is saved." value="INV-2068" onChange={setName} />
    </div>
  )
}
