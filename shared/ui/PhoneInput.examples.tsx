import { useState } from 'react'
import { PhoneInput } from './PhoneInput'

export default function PhoneInputExamples() {
  const [phone, setPhone] = useState('')
  return (
    <div className="grid gap-4 sm:grid-cols-2">
      <PhoneInput label="Phone in Norway" countryCode="NO" value={phone} onChange={setPhone} />
      <PhoneInput label="Phone in the US" countryCode="US" value="+1 (415) 555-0100" onChange={setPhone} />
    </div>
  )
}
