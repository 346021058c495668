import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { expect, it } from 'vitest'
import '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { setOmnarSession } from '~/packages/db/sessionStore'
import { newTeam } from '~/tools/testPeople'
import { EquityDocumentsScreen } from '~/modules/legal/equity/papers/EquityDocumentsScreen'
import { CapTableImportScreen } from './CapTableImportScreen'

const until = { timeout: 20_000 }
const csv = (name: string, ...lines: string[]) => new File([lines.join('\n')], name, { type: 'text/csv' })
const files = [
  csv('Contacts.csv', 'Shareholder name,Contact email', 'Ana,both@vik.example', 'Ben,both@vik.example'),
  csv(
    'transactions_shares.csv',
    'Transaction date,Transaction type,Shareholder name,Shareholder email,Number of shares',
    '2024-01-03,Issue,Ana,both@vik.example,"1,000"',
    '2024-01-04,Transfer out,Ana,both@vik.example,300',
    '2024-01-04,Transfer in,Ben,both@vik.example,300',
    '2024-01-05,Issue,Ben,both@vik.example,n/a',
  ),
  csv(
    'optionplans.csv',
    'Option holder,Option holder email,ESOP pool,Grant date,Granted,Vested,Vesting months,Exercise price',
    `Ben,both@vik.example,Team,${new Date().toISOString().slice(0, 10)},480,60,48,0.25`,
  ),
]

function open(address: string) {
  cleanup()
  const routes = [
    { path: '/ops/equity/import', element: <CapTableImportScreen /> },
    { path: '/ops/equity/documents', element: <EquityDocumentsScreen /> },
    { path: '*', element: <p>The next page</p> },
  ]
  const router = createMemoryRouter(routes, { initialEntries: [address] })
  render(
    <QueryClientProvider client={new QueryClient()}>
      <RouterProvider router={router} />
    </QueryClientProvider>,
  )
}

async function press(words: string | RegExp) {
  const button = (await screen.findByText(words, {}, until)).closest('button')
  await waitFor(() => expect(button?.disabled).toBe(false), until)
  fireEvent.click(button!)
}

async function dropFiles() {
  open('/ops/equity/import')
  const field = await waitFor(() => {
    const found = document.querySelector('input[type=file]')
    expect(found).toBeTruthy()
    return found!
  }, until)
  fireEvent.change(field, { target: { files } })
  await press('Check them')
}

it('brings a register over once, and turns the paper of a grant into an envelope', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { client, ...owner } = people.owner
  await backendClient.auth.signInWithPassword(owner)
  setOmnarSession({ user_id: owner.userId, tenant_id: workspace_id })
  const company = { workspace_id, entity_name: 'Vik', currency: 'NOK', jurisdiction: 'Norway' }
  await client.from('equity_entities').insert(company).throwOnError()

  await dropFiles()
  await press('Add all as holders')
  await press('Import 6 rows')
  await screen.findByText('The register is here', {}, until)
  const held = client.from('equity_stakeholders').select('name, shares_owned').order('name')
  const owned = [
    { name: 'Ana', shares_owned: 700 },
    { name: 'Ben', shares_owned: 300 },
  ]
  expect((await held).data).toEqual(owned)

  await dropFiles()
  await screen.findByText('Import 0 rows', {}, until)
  await screen.findByText('Already here 6')

  const { data: grant } = await client.from('equity_grants').select('id').single().throwOnError()
  open(`/ops/equity/documents?grant=${grant.id}`)
  await press('Draft with AI')
  await press('Send for signing')
  await screen.findByText('The next page', {}, until)
  const { data: envelope } = await client.from('inkvalor_envelopes').select('name, content_html').single()
  expect(envelope).toMatchObject({
    name: 'Grant agreement – Norway',
    content_html: expect.stringContaining('480 shares at NOK&nbsp;0.25 each'),
  })
})
