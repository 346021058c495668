import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { createBrowserRouter, RouterProvider } from 'react-router'
import { beforeAll, expect, it, vi } from 'vitest'
import '~/packages/core/translations'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { ListBar } from './ListBar'
import type { RecordList } from './recordList'
import { RecordTable, type RecordColumn } from './RecordTable'
import { useRecordList } from './useRecordList'

beforeAll(DropdownMenu.prepare)

const label = { key: 'firings:any', english: 'Firings' }
const list: RecordList = { id: 'firings', name: label, href: '/firings', sort: '-heat', filters: [] }
type Firing = { id: string; name: string }
const columns: RecordColumn<Firing>[] = [
  { id: 'name', label: { key: 'firings:name', english: 'Name' }, sort: 'name', width: 100, cell: ({ name }) => name },
  { id: 'heat', label: { key: 'firings:heat', english: 'Heat' }, sort: 'heat', width: 100, cell: () => '' },
]

it('on a phone what can be done with a row, and in which order rows stand, is chosen as in the table', async () => {
  const still = { addEventListener: () => undefined, removeEventListener: () => undefined }
  vi.stubGlobal('matchMedia', () => ({ matches: false, ...still }))
  const remove = vi.fn()
  function Screen() {
    const control = useRecordList(list)
    const data = { data: [{ id: '1', name: 'Bisque' }], totalCount: 1, totalCountIsExact: true }
    return (
      <>
        <ListBar control={control} searchLabel="Search" columns={columns} />
        <RecordTable
          control={control}
          query={{ data, isPending: false, isPaused: false, error: null, refetch: vi.fn() }}
          columns={columns}
          label="Firings"
          nameOf={({ name }) => name}
          listRow={({ name }) => ({ title: name })}
          menuOf={({ id }) => [{ label: 'Delete', onSelect: () => remove(id) }]}
          empty="None"
          noMatch="None"
          failed="Failed"
        />
      </>
    )
  }
  const router = createBrowserRouter([{ path: '*', element: <Screen /> }])
  render(<RouterProvider router={router} />, {
    wrapper: ({ children }) => <QueryClientProvider client={new QueryClient()}>{children}</QueryClientProvider>,
  })
  await userEvent.click(screen.getByRole('button', { name: 'More for Bisque' }))
  await userEvent.click(screen.getByRole('menuitem', { name: 'Delete' }))
  expect(remove).toHaveBeenCalledWith('1')

  const sorts = []
  for (const name of ['Heat', 'Name', 'Name']) {
    await userEvent.click(screen.getByRole('button', { name: /^Sorted by/ }))
    await userEvent.click(screen.getByRole('menuitemcheckbox', { name }))
    sorts.push(new URLSearchParams(window.location.search).get('sort'))
  }
  expect(sorts).toEqual(['heat', 'name', '-name'])
  vi.unstubAllGlobals()
})
