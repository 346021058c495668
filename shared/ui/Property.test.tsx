import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, it } from 'vitest'
import '~/packages/core/translations'
import { PersonPicker } from './PersonPicker'
import { Property, type PropertyField } from './Property'
import { PropertyList } from './PropertyList'
import { Sheet } from './Sheet'
import { Textarea } from './Textarea'
import { TextField } from './TextField'
import { usePersistedState } from './usePersistedState'

const people = ['Ada', 'Bo'].map((name) => ({ id: name, name }))

function Notes() {
  const [stored, setStored] = useState('')
  const [kept, keep, forget] = usePersistedState<string | null>('notes', null)
  return (
    <Property
      label="Notes"
      value={stored}
      show={(text) => text}
      edit={(field) => <Textarea {...field} />}
      onSave={async (text) => {
        setStored(text)
        return 'saved'
      }}
      memory={{ draft: kept ?? undefined, keep, forget }}
    />
  )
}

it('offers what was typed again after Escape and a reload, until it is saved', async () => {
  const { unmount } = render(<Notes />)
  await userEvent.click(screen.getByRole('button', { name: 'Empty' }))
  await userEvent.keyboard('Ten lines{Escape}')
  expect(screen.getByRole('button', { name: 'Empty' })).toBeTruthy()
  unmount()
  render(<Notes />)
  await userEvent.click(screen.getByRole('button', { name: 'Continue writing' }))
  await userEvent.keyboard(' more{Tab}')
  expect(await screen.findByText('Ten lines more')).toBeTruthy()
  expect(screen.queryByRole('button', { name: 'Continue writing' })).toBeNull()
})

function Doers() {
  const [ids, setIds] = useState<string[]>([])
  return (
    <Property
      label="Assigned to"
      value={ids}
      show={(chosen) => chosen.join()}
      edit={(field) => <PersonPicker {...field} multiple people={people} />}
      onSave={async (next) => {
        setIds(next)
        return 'saved'
      }}
    />
  )
}

it('opens the list at once, and keeps who was chosen from it after Escape', async () => {
  render(<Doers />)
  await userEvent.click(screen.getByRole('button', { name: 'Empty' }))
  await userEvent.click(await screen.findByRole('option', { name: 'Bo' }))
  await userEvent.keyboard('{Escape}{Escape}')
  expect(await screen.findByRole('button', { name: 'Bo' })).toBeTruthy()
})

function Facts() {
  const [phone, setPhone] = useState('')
  return (
    <PropertyList>
      <Property label="Number" value="" show={(text) => text} />
      <Property
        label="Phone"
        value={phone}
        show={(text) => text}
        edit={(field) => <TextField {...field} />}
        onSave={async (text) => {
          setPhone(text)
          return 'saved'
        }}
      />
    </PropertyList>
  )
}

it('keeps what has no value in a menu, which opens its field', async () => {
  render(<Facts />)
  expect(screen.queryByText('Phone')).toBeNull()
  await userEvent.click(screen.getByRole('button', { name: 'Add property' }))
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Phone' }))
  await userEvent.type(await screen.findByRole('textbox', { name: 'Phone' }), '22 33{Enter}')
  expect(await screen.findByRole('button', { name: '22 33' })).toBeTruthy()
  // Nobody may write the number, so nothing is left to add.
  expect(screen.queryByRole('button', { name: 'Add property' })).toBeNull()
})

it('says why a value was refused also to whoever closes the sheet around it at once', async () => {
  function Task() {
    const [isOpen, setOpen] = useState(true)
    const check = (text: string) => (text === 'Yesterday' ? 'Due date cannot be in the past.' : undefined)
    const edit = (field: PropertyField<string>) => <TextField {...field} />
    const due = {
      label: 'Due',
      value: '',
      show: (text: string) => text,
      edit,
      check,
      onSave: async () => 'saved' as const,
    }
    return (
      isOpen && (
        <Sheet title="Glaze" onClose={() => setOpen(false)}>
          <Property {...due} />
        </Sheet>
      )
    )
  }
  render(<Task />)
  const user = userEvent.setup()
  await user.click(screen.getByRole('button', { name: 'Empty' }))
  await user.keyboard('Yesterday')
  const close = screen.getByRole('button', { name: 'Close' })
  await user.pointer({ keys: '[MouseLeft>]', target: close })
  await screen.findByText('Due date cannot be in the past.')
  await user.pointer({ keys: '[/MouseLeft]', target: close })
  expect(screen.queryByRole('dialog')).toBeNull()
  await screen.findByText('Due date cannot be in the past.', undefined, { timeout: 10_000 })
})
