import { fireEvent, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, it } from 'vitest'
import '~/packages/core/translations'
import { MoneyField } from './MoneyField'

function Price({ onSend }: { onSend: (amount: number | null) => void }) {
  const [amount, setAmount] = useState<number | null>(1250.5)
  return (
    <form
      onSubmit={(event) => {
        event.preventDefault()
        onSend(amount)
      }}
    >
      <MoneyField label="Price" currency="EUR" value={amount} onChange={setAmount} />
      <button>Send</button>
    </form>
  )
}

it('sends what was read, and nothing while the text is no amount', async () => {
  const sent: (number | null)[] = []
  render(<Price onSend={(amount) => sent.push(amount)} />)
  const field = screen.getByLabelText<HTMLInputElement>('Price')
  expect(field.value).toBe('1,250.50')

  await userEvent.clear(field)
  await userEvent.type(field, '24,00')
  expect(screen.queryByRole('alert')).toBeNull()
  await userEvent.type(field, '0{Enter}')
  expect(sent).toEqual([24000])

  await userEvent.clear(field)
  await userEvent.type(field, '24.000')
  fireEvent.blur(field)
  expect(screen.getByRole('alert').textContent).toContain('1,250')
  await userEvent.click(screen.getByText('Send'))
  expect(sent).toEqual([24000])
  expect(field.value).toBe('24.000')
})

it('keeps a text that is no amount where the record keeps 0 in its place', async () => {
  function Step() {
    const [amount, setAmount] = useState(13)
    return <MoneyField label="From" currency="EUR" value={amount} onChange={(next) => setAmount(next ?? 0)} />
  }
  render(<Step />)
  const field = screen.getByLabelText<HTMLInputElement>('From')
  await userEvent.clear(field)
  await userEvent.type(field, '8.000')
  fireEvent.blur(field)
  expect(field.value).toBe('8.000')
  expect(screen.getByRole('alert').textContent).toContain('1,250')
  await userEvent.clear(field)
  fireEvent.blur(field)
  expect(field.value).toBe('0')
})
