import { render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { Plus } from 'lucide-react'
import { useState, type SubmitEvent } from 'react'
import { MemoryRouter } from 'react-router'
import { beforeAll, expect, it, onTestFinished, vi } from 'vitest'
import '~/packages/core/translations'
import { ConfirmDialog } from './ConfirmDialog'
import { Dialog } from './Dialog'
import { DropdownMenu } from './DropdownMenu'
import { followTips } from './followTips'
import { IconButton } from './IconButton'
import { KitProvider } from './KitProvider'
import { Sheet } from './Sheet'
import { closeErrorsOf, closeToast, showToast } from './showToast'
import { TextField } from './TextField'

// As on a page that stands for a moment.
beforeAll(DropdownMenu.prepare)

const pressAt = (target: Element, clientX: number) =>
  userEvent.pointer({ keys: '[MouseLeft]', target, coords: { clientX, clientY: 40 } })

it('a menu that nobody waited for opens as soon as it is there', async () => {
  vi.resetModules()
  const fresh = await import('./DropdownMenu')
  render(<fresh.DropdownMenu trigger={<button>Sort</button>} entries={[{ label: 'Newest' }]} />, {
    wrapper: MemoryRouter,
  })
  await userEvent.tab()
  await userEvent.keyboard('{Enter}')
  await screen.findByRole('menuitem', { name: 'Newest' })
})

it('a menu reads as its page does, also where nothing stands around it', async () => {
  document.documentElement.dir = 'rtl'
  onTestFinished(() => document.documentElement.removeAttribute('dir'))
  render(<DropdownMenu trigger={<button>المزيد</button>} entries={[{ label: 'رفض' }]} />, { wrapper: MemoryRouter })
  await userEvent.click(screen.getByRole('button'))
  expect(screen.getByRole('menu').getAttribute('dir')).toBe('rtl')
})

it('a long menu is searched by typing, wherever the focus is', async () => {
  const choose = vi.fn()
  const folders = ['Spring', 'Press', 'Labels', 'Cards', 'Menus', 'Social', 'Fair', 'Shop', 'Kilns', 'Marés']
  const entries = folders.map((label) => ({ label, onSelect: () => choose(label) }))
  render(<DropdownMenu trigger={<button>Move</button>} entries={entries} />, { wrapper: MemoryRouter })
  await userEvent.click(screen.getByRole('button', { name: 'Move' }))
  await userEvent.hover(screen.getByRole('menuitem', { name: 'Cards' }))
  await userEvent.keyboard('mares{Enter}')
  expect(choose.mock.calls).toEqual([['Marés']])
  expect(screen.queryByRole('menu')).toBeNull()
})

it('a dialog that a menu has opened gives the focus back to the button of the menu', async () => {
  function Member() {
    const [isAsked, setAsked] = useState(false)
    return (
      <>
        <DropdownMenu trigger={<button>Ida</button>} entries={[{ label: 'Remove', onSelect: () => setAsked(true) }]} />
        {isAsked && (
          <ConfirmDialog
            title="Remove Ida?"
            text=""
            action="Remove"
            onConfirm={vi.fn()}
            onClose={() => setAsked(false)}
          />
        )}
      </>
    )
  }
  render(<Member />, { wrapper: MemoryRouter })
  await userEvent.tab()
  await userEvent.keyboard('{Enter}')
  await userEvent.click(screen.getByRole('menuitem', { name: 'Remove' }))
  await userEvent.click(await screen.findByRole('button', { name: 'Cancel' }))
  await vi.waitFor(() => expect(document.activeElement).toBe(screen.getByRole('button', { name: 'Ida' })))
})

it('a dialog begins in its first field, asks before it loses what was typed, and is sent by its keys', async () => {
  const create = vi.fn()
  const close = vi.fn()
  function NewDeal() {
    const [name, setName] = useState('')
    return (
      <Dialog title="New Deal" onClose={close} action={{ label: 'Create deal', onClick: () => create(name) }}>
        <TextField label="Name" value={name} onChange={setName} />
      </Dialog>
    )
  }
  render(<NewDeal />)
  await userEvent.keyboard('Shelves')
  const scrim = screen.getByRole('dialog').parentElement
  const leavings = [
    () => pressAt(scrim ?? document.body, 300),
    () => userEvent.keyboard('{Escape}'),
    () => userEvent.click(screen.getByRole('button', { name: 'Close' })),
  ]
  for (const leave of leavings) {
    await leave()
    expect(close).not.toHaveBeenCalled()
    await userEvent.click(screen.getByRole('button', { name: 'Keep editing' }))
  }
  const leavesAsked = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }))
  expect(leavesAsked()).toBe(true)
  await userEvent.type(screen.getByLabelText('Name'), '{Control>}{Enter}{/Control}')
  expect(create.mock.calls).toEqual([['Shelves']])
  await userEvent.clear(screen.getByLabelText('Name'))
  expect(leavesAsked()).toBe(false)
  await userEvent.keyboard('{Escape}')
  expect(close).toHaveBeenCalledOnce()
})

it.each([Dialog, Sheet])('a double click on a button opens what a click beside it closes', async (Overlay) => {
  function Tasks() {
    const [isOpen, setOpen] = useState(false)
    return (
      <>
        <button onClick={() => setOpen(true)}>Glaze</button>
        {isOpen && (
          <Overlay title="Glaze" onClose={() => setOpen(false)}>
            Cobalt
          </Overlay>
        )}
      </>
    )
  }
  render(<Tasks />)
  await pressAt(screen.getByRole('button', { name: 'Glaze' }), 40)
  await new Promise((resolve) => setTimeout(resolve))
  await pressAt(document.documentElement, 41)
  expect(screen.getByRole('dialog')).toBeTruthy()
  await pressAt(document.documentElement, 300)
  expect(screen.queryByRole('dialog')).toBeNull()
})

it('a sheet asks before it loses what only its button stores, and lets a field store what it holds', async () => {
  const [close, store] = [vi.fn(), vi.fn()]
  const { rerender } = render(
    <Sheet title="Plate" isFilled onClose={close}>
      Cobalt
    </Sheet>,
  )
  await userEvent.keyboard('{Escape}')
  expect(close).not.toHaveBeenCalled()
  await userEvent.click(screen.getByRole('button', { name: 'Discard' }))
  expect(close).toHaveBeenCalledOnce()
  rerender(
    <Sheet title="Channel" onClose={() => expect(store).toHaveBeenCalledOnce()}>
      <input aria-label="Topic" onBlur={store} />
    </Sheet>,
  )
  await userEvent.type(screen.getByLabelText('Topic'), 'Kilns{Escape}')
  expect(store).toHaveBeenCalledOnce()
})

it('a dialog puts the cursor where something is still missing', async () => {
  function NewDeal() {
    const [isTried, setTried] = useState(false)
    return (
      <Dialog title="New Deal" onClose={() => {}} action={{ label: 'Create deal', onClick: () => setTried(true) }}>
        <TextField label="Company" value="" onChange={() => {}} />
        <TextField label="Name" value="" onChange={() => {}} problem={isTried ? 'Give the deal a name' : undefined} />
      </Dialog>
    )
  }
  render(<NewDeal />)
  await userEvent.click(screen.getByRole('button', { name: 'Create deal' }))
  expect(document.activeElement).toBe(screen.getByLabelText('Name'))
})

it('a question before deleting begins at Cancel', async () => {
  const remove = vi.fn()
  const close = vi.fn()
  render(<ConfirmDialog title="Delete Cobalt?" text="For good" action="Delete" onConfirm={remove} onClose={close} />)
  await userEvent.keyboard('{Enter}')
  expect(close).toHaveBeenCalledOnce()
  expect(remove).not.toHaveBeenCalled()
})

it('a toast is shown from anywhere, once for the same news, and undoes its own change', async () => {
  const undo = vi.fn()
  showToast({ title: 'The connection was lost', kind: 'error' })
  showToast({ title: 'The connection was lost', kind: 'error' })
  showToast({ title: 'Deal updated', action: { label: 'Undo', onClick: undo } })
  // What draws toasts is fetched with the first one.
  await userEvent.click(await screen.findByRole('button', { name: 'Undo' }, { timeout: 10_000 }))
  expect(undo).toHaveBeenCalledOnce()
  expect(screen.getAllByText('The connection was lost')).toHaveLength(1)
})

it('a toast closes also right after it was shown, and what is told while it leaves stays', async () => {
  const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))
  const id = 'film'
  showToast({ id, title: 'The film is being written' })
  closeToast(id)
  await pause(400)
  expect(screen.queryByText('The film is being written')).toBeNull()

  showToast({ id, title: 'The film is being written' })
  await screen.findByText('The film is being written')
  closeToast(id)
  await pause(60)
  showToast({ id, title: 'The film could not be written', kind: 'error' })
  await pause(400)
  screen.getByText('The film could not be written')
  expect(screen.queryByText('The film is being written')).toBeNull()
  closeToast(id)
})

it('an error goes when the same is done again, and with its step or page; that of work in the background stays', async () => {
  const tell = (title: string, isBackground = false) => showToast({ kind: 'error', title, isBackground })
  function Order() {
    const [step, setStep] = useState(1)
    const check = (event: SubmitEvent<HTMLFormElement>) => {
      event.preventDefault()
      if (!new FormData(event.currentTarget).get('name')) tell('The name is missing')
    }
    if (step === 2) return <button onClick={() => setStep(1)}>Back</button>
    return (
      <form onSubmit={check}>
        <input name="name" aria-label="Name" />
        <button>Order</button>
        <button type="button" onClick={() => tell('No address fits')}>
          Look up
        </button>
        <button type="button" onClick={() => setStep(2)}>
          Next
        </button>
      </form>
    )
  }
  render(<Order />)
  const press = (name: string) => userEvent.click(screen.getByRole('button', { name }))
  const isGone = (words: string) => waitFor(() => expect(screen.queryByText(words)).toBeNull(), { timeout: 3000 })
  tell('The import has failed', true)
  await press('Order')
  await screen.findByText('The name is missing')
  await userEvent.type(screen.getByLabelText('Name'), 'Ida')
  screen.getByText('The name is missing')
  await userEvent.keyboard('{Enter}')
  await isGone('The name is missing')

  await press('Look up')
  await screen.findByText('No address fits')
  await press('Next')
  await isGone('No address fits')

  await press('Back')
  await press('Look up')
  await screen.findByText('No address fits')
  closeErrorsOf(location.pathname)
  await isGone('No address fits')
  screen.getByText('The import has failed')
})

it('controls tell about themselves after a moment, the next one at once, and none that is pressed', async () => {
  render(
    <KitProvider>
      <IconButton icon={Plus} label="Add" />
      <IconButton icon={Plus} label="Send" shortcut="⌘K" />
    </KitProvider>,
  )
  const [add, send] = screen.getAllByRole('button')
  await userEvent.hover(add!)
  const tip = await screen.findByRole('tooltip')
  expect([tip.textContent, add?.getAttribute('aria-describedby')]).toEqual(['Add', tip.id])
  await userEvent.hover(send!)
  await waitFor(() => expect(screen.getByRole('tooltip').textContent).toContain('Send'), { timeout: 250 })
  await userEvent.click(send!)
  expect(screen.queryByRole('tooltip')).toBeNull()
  await userEvent.tab({ shift: true })
  expect((await screen.findByRole('tooltip')).textContent).toBe('Add')
  await userEvent.keyboard('{Escape}')
  expect(screen.queryByRole('tooltip')).toBeNull()
})

it('a tip stays long enough to be read where a finger covers it', () => {
  vi.useFakeTimers()
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
  render(
    <>
      <button aria-label="Add" data-tip="Add" />
      <button aria-label="More" data-tip="More" aria-haspopup="menu" aria-expanded />
    </>,
  )
  const show = vi.fn()
  const tips = followTips(show, vi.fn())
  const point = (target: Element) => target.dispatchEvent(new MouseEvent('pointerover', { bubbles: true }))
  point(screen.getByRole('button', { name: 'Add' }))
  vi.advanceTimersByTime(300)
  point(document.body)
  vi.advanceTimersByTime(1499)
  expect(show).toHaveBeenCalledTimes(1)
  vi.advanceTimersByTime(1)
  expect(show).toHaveBeenLastCalledWith(undefined)

  // Beside an open menu it would only be in the way.
  point(screen.getByRole('button', { name: 'More' }))
  vi.advanceTimersByTime(300)
  expect(show).toHaveBeenLastCalledWith(undefined)
  tips.stop()
  vi.unstubAllGlobals()
  vi.useRealTimers()
})
