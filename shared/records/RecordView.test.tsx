import { QueryClient, QueryClientProvider, useQuery } from '@tanstack/react-query'
import { act, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import '~/packages/core/translations'
import type { RecordList } from './recordList'
import { RecordView } from './RecordView'

const label = { key: 'firings:any', english: 'Firings' }
const list: RecordList = { id: 'firings', name: label, href: '/firings', sort: '-heat', filters: [] }
const queryKey = ['firings', '1']

it.each([
  ['goes on from what was read a moment ago, and keeps what is typed while it is read again', 30_000, 'Bisque'],
  ['waits for what is stored now where it was read earlier', 0, 'Glaze'],
])('an edited record %s', async (_, staleTime, begun) => {
  const queryClient = new QueryClient()
  queryClient.setQueryData(queryKey, { id: '1', name: 'Bisque' })
  let answer = (): void => undefined
  const read = () =>
    new Promise<{ id: string; name: string }>((resolve) => {
      answer = () => resolve({ id: '1', name: 'Glaze' })
    })
  function Screen() {
    const query = useQuery({ queryKey, queryFn: read, staleTime })
    return (
      <RecordView query={query} isEdited failed="Failed" missing="Missing" list={list}>
        {({ name }) => <input aria-label="Name" defaultValue={name} />}
      </RecordView>
    )
  }
  render(
    <QueryClientProvider client={queryClient}>
      <MemoryRouter>
        <Screen />
      </MemoryRouter>
    </QueryClientProvider>,
  )
  if (staleTime === 0) {
    expect(screen.queryByLabelText('Name')).toBeNull()
    await act(async () => answer())
  }
  await userEvent.type(await screen.findByLabelText('Name'), ' firing')
  await act(async () => {
    void queryClient.invalidateQueries({ queryKey })
    await new Promise((resolve) => setTimeout(resolve, 10))
  })
  expect(screen.getByLabelText('Name')).toHaveProperty('value', `${begun} firing`)
  await act(async () => answer())
  expect(screen.getByLabelText('Name')).toHaveProperty('value', `${begun} firing`)
})
