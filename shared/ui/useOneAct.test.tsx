import { act, render, screen } from '@testing-library/react'
import { QueryClient, QueryClientProvider, useMutation } from '@tanstack/react-query'
import { expect, it, vi } from 'vitest'
import '~/packages/core/translations'
import { Button } from './Button'
import { Dialog } from './Dialog'

const settled = () => act(() => new Promise((resolve) => setTimeout(resolve, 20)))

it('a form is sent once by two clicks in a row, and again once the answer is there', async () => {
  let answer = () => {}
  const send = vi.fn(() => new Promise<void>((resolve) => (answer = resolve)))
  function Invite() {
    const { mutate, isPending } = useMutation({ mutationFn: send })
    return <Dialog title="Invite" onClose={vi.fn()} action={{ label: 'Send', loading: isPending, onClick: mutate }} />
  }
  render(
    <QueryClientProvider client={new QueryClient()}>
      <Invite />
    </QueryClientProvider>,
  )
  const button = screen.getByRole<HTMLButtonElement>('button', { name: 'Send' })
  const click = (detail = 1) =>
    button.dispatchEvent(new MouseEvent('click', { detail, bubbles: true, cancelable: true }))
  click()
  click()
  await settled()
  click()
  expect(send).toHaveBeenCalledTimes(1)

  answer()
  await settled()
  click(2)
  await settled()
  expect(send, 'the second half of a double click comes after a quick answer').toHaveBeenCalledTimes(1)
  click()
  await settled()
  expect(send).toHaveBeenCalledTimes(2)
})

it('waits for what its act gives back, while a button without an act takes each click', async () => {
  let isRead = () => {}
  const start = vi.fn(() => new Promise<void>((resolve) => (isRead = resolve)))
  const add = vi.fn()
  render(
    <>
      <Button loading={false} onClick={start}>
        Start
      </Button>
      <Button onClick={add}>Add line</Button>
    </>,
  )
  const [first, second] = screen.getAllByRole<HTMLButtonElement>('button')
  act(() => first?.click())
  await settled()
  expect(first?.disabled).toBe(true)
  isRead()
  await settled()
  expect(first?.disabled).toBe(false)
  for (const detail of [1, 2, 3]) second?.dispatchEvent(new MouseEvent('click', { detail, bubbles: true }))
  expect(add).toHaveBeenCalledTimes(3)
})
