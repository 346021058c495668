import { useState } from 'react'
import { PasswordField } from './PasswordField'

export default function PasswordFieldExamples() {
  const [password, setPassword] = useState('kiln and clay')
  return (
    <div className="grid gap-4 sm:grid-cols-2">
      <PasswordField label="Password" value={password} onChange={setPassword} />
      <PasswordField label="Password" problem="The password is not right." value={password} onChange={setPassword} />
      <PasswordField label="New password" size="lg" help="Ten letters or more." value="" onChange={setPassword} />
    </div>
  )
}
