import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { render, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { MemoryRouter } from 'react-router'
import { beforeEach, expect, it, vi } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { setOmnarSession } from '~/packages/db/sessionStore'
import { createObservable } from '~/shared/editor/observable'
import { cardPitch } from '~/shared/ui/boardMeasures'
import { newTeam } from '~/tools/testPeople'
import { DatabaseBlock } from './DatabaseBlock'
import { createDatabase } from './databasesData'
import type { DatabaseStep } from './useDatabaseChanges'

const team = await newTeam('editor')
const { session, userId } = team.people.editor
let id = ''
beforeEach(async () => {
  await backendClient.auth.setSession(session)
  setOmnarSession({ user_id: userId, tenant_id: team.workspaceId, omnar_access_token: session.access_token })
  const page = { workspace_id: team.workspaceId, title: 'Glaze recipes', status: 'published' }
  const { data } = await backendClient.from('pages').insert(page).select('id').single().throwOnError()
  id = await createDatabase(data.id, 'Glaze', 'Table')
})

/** The steps of the page, the latest last. */
const steps: DatabaseStep[] = []
const onStep = (step: DatabaseStep) => {
  steps.push(step)
  step.redo()
}
async function open(isEditable = true, role = 'grid') {
  const client = new QueryClient({ defaultOptions: { queries: { retry: false } } })
  render(
    <MemoryRouter>
      <QueryClientProvider client={client}>
        <DatabaseBlock id={id} isEditable={isEditable} colleagues={createObservable([])} onStep={onStep} />
      </QueryClientProvider>
    </MemoryRouter>,
  )
  return screen.findByRole(role)
}
const stored = async () =>
  (
    await backendClient.from('kb_database_rows').select('properties').eq('database_id', id).order('sort_order')
  ).data?.map(({ properties }) => Object.values(properties as object))
const titles = () => screen.getAllByRole('button', { name: /^Glaze of/ }).map(({ textContent }) => textContent)

it('is written in from cell to cell, and takes back what was written', async () => {
  const user = userEvent.setup()
  await open()
  const [first] = screen.getAllByRole('button', { name: /^Glaze of/ })
  await user.click(first!)
  await user.keyboard('Tenmoku{Enter}')
  await waitFor(() => expect(document.activeElement).toBe(screen.getAllByRole('button', { name: /^Glaze of/ })[1]))
  await user.keyboard('Oat{Enter}')
  await user.keyboard('x{Escape}')
  await waitFor(async () => expect(await stored()).toEqual([['Tenmoku'], ['Oat'], []]))
  steps.at(-1)?.undo()
  await waitFor(async () => expect(await stored()).toEqual([['Tenmoku'], [], []]))
  expect(titles()).toEqual(['Tenmoku', 'Empty', 'Empty'])
})

it('sorts up, down and not at all, and keeps that only where somebody wants it', async () => {
  const user = userEvent.setup()
  const grid = await open()
  for (const name of ['Pine', 'Ash 10', 'Ash 9'].entries()) {
    await user.click(screen.getAllByRole('button', { name: /^Glaze of/ })[name[0]]!)
    await user.keyboard(`${name[1]}{Enter}`)
  }
  const head = within(within(grid).getByRole('columnheader')).getByRole('button', { name: 'Glaze' })
  const orders = []
  for (const _ of [1, 2, 3]) {
    await user.click(head)
    orders.push(titles().join())
  }
  expect(orders).toEqual(['Ash 9,Ash 10,Pine,Empty', 'Pine,Ash 10,Ash 9,Empty', 'Pine,Ash 10,Ash 9,Empty'])
  await user.click(head)
  await user.click(screen.getByRole('button', { name: 'Save view' }))
  const views = async () => (await backendClient.from('kb_database_views').select('sorts').eq('database_id', id)).data
  await waitFor(async () => expect(await views()).toMatchObject([{ sorts: [{ direction: 'asc' }] }]))
})

it('lets readers change nothing', async () => {
  await open(false)
  expect(screen.queryByRole('button', { name: /^Glaze of|New|Save view/ })).toBeNull()
})

it('shows all cards of a long board, as somebody comes to them', async () => {
  const kiln = {
    name: 'Kiln',
    field_type: 'select',
    config: { options: [{ id: 'big', name: 'Big', color: '#2f5fc4' }] },
  }
  await backendClient
    .rpc('change_kb_column', { p_database_id: id, p_property_id: 'kiln', p_change: kiln })
    .throwOnError()
  const { data: base } = await backendClient.from('kb_databases').select('page_id').eq('id', id).single().throwOnError()
  const row = { ...base, workspace_id: team.workspaceId, database_id: id, properties: { kiln: 'big' } }
  await backendClient
    .from('kb_database_rows')
    .insert(Array.from({ length: 510 }, () => row))
    .throwOnError()
  const board = { kind: 'board', group_by: 'kiln' }
  await backendClient.from('kb_database_views').update(board).eq('database_id', id).throwOnError()
  // Each end of a column is in view at once.
  class Seen {
    observe: () => void
    constructor(tell: (entries: object[]) => void) {
      this.observe = () => void setTimeout(() => tell([{ isIntersecting: true }]))
    }
    disconnect = () => undefined
  }
  vi.stubGlobal('IntersectionObserver', Seen)
  await open(true, 'group')
  const column = await screen.findByRole('region', { name: 'Big' })
  await waitFor(() => expect(column.querySelector('ul')?.style.height).toBe(`${510 * cardPitch}px`), {
    timeout: 10_000,
  })
})
