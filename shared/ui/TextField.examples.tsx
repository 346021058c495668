import { Mail } from 'lucide-react'
import { useState } from 'react'
import { OneTimeCode } from './OneTimeCode'
import { PasswordField } from './PasswordField'
import { SearchField } from './SearchField'
import { TextField } from './TextField'

export default function TextFieldExamples() {
  const [name, setName] = useState('Halden Ceramics')
  const [password, setPassword] = useState('kiln and clay')
  const [search, setSearch] = useState('nordhem')
  const [code, setCode] = useState('482')
  return (
    <div className="grid gap-4 sm:grid-cols-2">
      <TextField label="Company name" required value={name} onChange={setName} />
      <TextField label="VAT number" value="NO 92" onChange={setName} problem="Enter nine digits after NO." />
      <TextField label="Email address" size="lg" prefix={<Mail size={16} />} value="" onChange={setName} />
      <TextField label="Web address" size="sm" suffix=".halden.example" value="shop" onChange={setName} />
      <TextField label="Number" disabled help="Given when it is saved." value="INV-2068" onChange={setName} />
      <PasswordField label="Password" value={password} onChange={setPassword} />
      <SearchField label="Search deals" value={search} onChange={setSearch} />
      <SearchField label="Search templates" size="sm" value="" onChange={setSearch} />
      <OneTimeCode label="Code from your app" value={code} onChange={setCode} />
    </div>
  )
}
