import { act, render } from '@testing-library/react'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { expect, it, vi } from 'vitest'
import '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'
import { FlavorGate } from './FlavorGate'

vi.mock('~/shared/ui/showToast')

it('brings people back who leave the edition, and says once why', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  const element = <FlavorGate flavour="pdfeditor" />
  const router = createMemoryRouter([{ path: '*', element }], { initialEntries: ['/creations'] })
  const now = () => router.state.location.pathname + router.state.location.search
  render(<RouterProvider router={router} />)
  await vi.waitFor(() => expect(now()).toBe('/home'))
  await act(() => vi.advanceTimersByTimeAsync(200))
  await act(() => router.navigate('/create/projects?view=list'))
  await act(() => router.navigate('/customers/deals'))
  expect(now()).toBe('/create/projects?view=list')
  await act(() => vi.advanceTimersByTimeAsync(200))
  expect(vi.mocked(showToast)).toHaveBeenCalledTimes(2)
})
