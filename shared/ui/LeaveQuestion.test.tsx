import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { createMemoryRouter, Link, RouterProvider } from 'react-router'
import { expect, it } from 'vitest'
import '~/packages/core/translations'
import { LeaveQuestion } from './LeaveQuestion'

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
