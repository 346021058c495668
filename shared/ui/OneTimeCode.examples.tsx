import { useState } from 'react'
import { OneTimeCode } from './OneTimeCode'

export default function OneTimeCodeExamples() {
  const [code, setCode] = useState('482')
  return (
    <div className="grid gap-4">
      <OneTimeCode label="Code from your app" value={code} onChange={setCode} />
      <OneTimeCode label="Code from your app" problem="The code has expired." value="482913" onChange={setCode} />
    </div>
  )
}
