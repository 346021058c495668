import { act, render } from '@testing-library/react'
import { createBrowserRouter, RouterProvider } from 'react-router'
import { expect, it } from 'vitest'
import type { RecordList } from './recordList'
import { useRecordList, type ListControl } from './useRecordList'

const label = { key: 'any', english: 'Any' }
const list: RecordList = {
  id: 'firings',
  name: label,
  href: '/firings',
  sort: 'temperature',
  filters: [{ id: 'kiln', kind: 'choice', label }],
}

it('shows a new record first, whatever the list was narrowed to, and leaves its dialog open for the next one', async () => {
  let control: ListControl | undefined
  function Screen() {
    control = useRecordList(list)
    return null
  }
  window.history.replaceState(null, '', '/firings?q=blue&kiln=big&new=')
  const screen = render(<RouterProvider router={createBrowserRouter([{ path: '*', element: <Screen /> }])} />)
  await act(async () => control?.showNewest())
  expect(control).toMatchObject({ newWith: '', isNarrowed: false, state: { sort: '-created_at' } })

  await act(async () => control?.change({ search: 'green' }))
  await act(async () => control?.openNew())
  // Both at once, as after the last record.
  await act(async () => {
    control?.showNewest()
    control?.closeNew()
  })
  expect(control).toMatchObject({ newWith: undefined, isNarrowed: false, state: { sort: '-created_at' } })
  screen.unmount()
})

it('leaves whoever has opened another page on their way there, when a search settles while it loads', async () => {
  let control: ListControl | undefined
  function Screen() {
    control = useRecordList(list)
    return null
  }
  window.history.replaceState(null, '', '/firings')
  let arrive: (page: null) => void = () => undefined
  const page = new Promise<null>((resolve) => (arrive = resolve))
  const router = createBrowserRouter([
    { path: '/firings', element: <Screen /> },
    { path: '/firings/:id', loader: () => page, element: null },
  ])
  const screen = render(<RouterProvider router={router} />)
  await act(async () => {
    void router.navigate('/firings/blue')
    control?.change({ search: 'blue' })
  })
  await act(async () => arrive(null))
  expect(window.location.pathname).toBe('/firings/blue')
  screen.unmount()
})
