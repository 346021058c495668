import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, it, vi } from 'vitest'
import { OneTimeCode } from './OneTimeCode'

function Code({ onComplete }: { onComplete: (code: string) => void }) {
  const [code, setCode] = useState('')
  return <OneTimeCode label="Code" value={code} onChange={setCode} onComplete={onComplete} />
}

it('takes a code as it stands in a message, and reports it once', async () => {
  const complete = vi.fn()
  render(<Code onComplete={complete} />)
  const field = screen.getByLabelText<HTMLInputElement>('Code')
  await userEvent.click(field)
  await userEvent.paste('Your code: 482 913.')
  expect(field.value).toBe('482913')
  await userEvent.keyboard('7x')
  expect(complete).toHaveBeenCalledExactlyOnceWith('482913')
})
