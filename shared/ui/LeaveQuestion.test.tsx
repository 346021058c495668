import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { createMemoryRouter, Link, RouterProvider } from 'react-router'
import { expect, it } from 'vitest'
import '~/packages/core/translations'
import { LeaveQuestion } from './LeaveQuestion'
import { SaveBar } from './SaveBar'

it('asks about each form of a page, also where the last one has nothing to lose', async () => {
  const page = (
    <>
      <LeaveQuestion isChanged />
      <LeaveQuestion isChanged={false} />
      <Link to="/away">Away</Link>
    </>
  )
  const router = createMemoryRouter([
    { path: '/', element: page },
    { path: '/away', element: 'Gone' },
  ])
  render(<RouterProvider router={router} />)
  await userEvent.click(screen.getByRole('link', { name: 'Away' }))
  expect(router.state.location.pathname).toBe('/')
  await userEvent.click(await screen.findByRole('button', { name: 'Leave' }))
  await screen.findByText('Gone')
})

it('asks before another tab of the page takes the place of a form', async () => {
  const page = (
    <>
      <SaveBar isChanged onDiscard={() => undefined} />
      <Link to="/?chosen=1">Choose</Link>
      <Link to="/?tab=other">Other tab</Link>
    </>
  )
  const router = createMemoryRouter([{ path: '/', element: page }])
  render(<RouterProvider router={router} />)
  await userEvent.click(screen.getByRole('link', { name: 'Choose' }))
  expect(router.state.location.search).toBe('?chosen=1')
  await userEvent.click(screen.getByRole('link', { name: 'Other tab' }))
  expect(router.state.location.search).toBe('?chosen=1')
  await userEvent.click(await screen.findByRole('button', { name: 'Leave' }))
  expect(router.state.location.search).toBe('?tab=other')
})
