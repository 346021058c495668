import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, it, vi } from 'vitest'
import '~/packages/core/translations'
import { Combobox } from './Combobox'

const options = [
  { value: 'lindqvist', label: 'Lindqvist Hotels' },
  { value: 'mares', label: 'Hotel Marés' },
  { value: 'nordhem', label: 'Nordhem Living', disabled: true },
  { value: 'bruna', label: 'Osteria Bruna' },
]

function Company({ onCreate, required }: { onCreate?: (name: string) => void; required?: boolean }) {
  const [company, setCompany] = useState<string | null>('bruna')
  return (
    <>
      <Combobox
        label="Company"
        options={options}
        value={company}
        onChange={setCompany}
        onCreate={onCreate}
        required={required}
      />
      <button>Next</button>
      <output>{company ?? 'none'}</output>
    </>
  )
}

it.each([
  ['what begins with the text comes first', 'hotel{Enter}', 'mares'],
  ['marks and case do not matter', 'MARES{Enter}', 'mares'],
  ['arrows pass over what cannot be chosen, around the ends', '{ArrowDown}{ArrowUp}{ArrowUp}{Enter}', 'mares'],
  ['going on to the next field takes the highlighted one', 'lind{Tab}', 'lindqvist'],
  ['Escape keeps the old choice', 'lind{Escape}{Tab}', 'bruna'],
  ['a text that fits nothing keeps the old choice', 'quarry{Enter}{Tab}', 'bruna'],
  ['an emptied field chooses nothing', '{Backspace}{Tab}', 'none'],
])('%s', async (_, keys, chosen) => {
  render(<Company />)
  await userEvent.click(screen.getByLabelText('Company'))
  await userEvent.keyboard(keys)
  expect(screen.getByRole('status').textContent).toBe(chosen)
})

it('creates a name only when asked to', async () => {
  const create = vi.fn()
  render(<Company onCreate={create} required />)
  const field = screen.getByLabelText('Company')
  await userEvent.type(field, 'Kiln & Co{Tab}')
  expect(create).not.toHaveBeenCalled()
  await userEvent.type(field, 'hotel marés')
  expect(screen.getAllByRole('option')).toHaveLength(1)
  await userEvent.clear(field)
  await userEvent.type(field, ' Kiln & Co {Enter}')
  expect(create).toHaveBeenCalledExactlyOnceWith('Kiln & Co')
})
