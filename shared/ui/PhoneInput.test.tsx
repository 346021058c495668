import { render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, it } from 'vitest'
import '~/packages/core/translations'
import { PhoneInput } from './PhoneInput'

const stored: string[] = []
function Phone() {
  const [phone, setPhone] = useState('')
  const change = (next: string) => {
    stored.push(next)
    setPhone(next)
  }
  return <PhoneInput label="Phone" countryCode="NO" value={phone} onChange={change} />
}

it('offers the prefix, keeps nothing of it alone, and gives numbers the shape of their country', async () => {
  render(<Phone />)
  const field = screen.getByLabelText<HTMLInputElement>('Phone')
  await userEvent.click(field)
  expect(field.value).toBe('+47 ')
  await userEvent.tab()
  expect([field.value, stored]).toEqual(['', []])

  await userEvent.tab()
  await waitFor(() => expect(field.selectionStart).toBe(0))
  await userEvent.keyboard('22418000')
  expect(field.value).toBe('+47 22 41 80 00')
  // In the middle, too, the caret stays where it was.
  field.setSelectionRange(5, 5)
  await userEvent.keyboard('{Backspace}9')
  expect(field.value).toBe('+47 924 18 000')

  for (const [pasted, shape] of [
    ['0046 8 123 45', '+46 812345'],
    ['+1 415 555 0100', '+1 (415) 555-0100'],
    ['022 41 80 00', '+47 22 41 80 00'],
    ['22418000 ext. 12', '22418000 ext. 12'],
  ] as const) {
    await userEvent.clear(field)
    await userEvent.click(field)
    field.select()
    await userEvent.paste(pasted)
    expect([field.value, stored.at(-1)]).toEqual([shape, shape])
  }
  await userEvent.clear(field)
  expect(stored.at(-1)).toBe('')
})
