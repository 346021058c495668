import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { setOmnarSession } from '~/packages/db/sessionStore'
import { newTeam } from '~/tools/testPeople'
import { ImportTransactions } from './ImportRegister'

it('records a list once, though it comes twice, unless somebody wants it again', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('owner')
  const { owner } = people
  await backendClient.auth.signInWithPassword(owner)
  setOmnarSession({ user_id: owner.userId, tenant_id: workspace_id })
  const company = { workspace_id, entity_id: crypto.randomUUID() }
  const entity = { id: company.entity_id, workspace_id, entity_name: 'Vik' }
  await backendClient.from('equity_entities').insert(entity).throwOnError()
  await backendClient
    .from('equity_share_classes')
    .insert({ ...company, class_name: 'Common' })
    .throwOnError()
  await backendClient
    .from('equity_stakeholders')
    .insert({ ...company, name: 'Kari' })
    .throwOnError()
  const issued = async () => {
    const holders = backendClient.from('equity_stakeholders').select('shares_owned').eq('entity_id', company.entity_id)
    return (await holders.single().throwOnError()).data.shares_owned
  }

  const user = userEvent.setup()
  const queries = new QueryClient()
  const file = new File(
    ['Date,Type,To,Share Class,Shares,Price/Share\n2024-03-01,issuance,Kari,Common,100.5,0.25'],
    'ledger.csv',
    { type: 'text/csv' },
  )
  const open = async () => {
    const onClose = vi.fn()
    const { unmount } = render(
      <QueryClientProvider client={queries}>
        <ImportTransactions onClose={onClose} />
      </QueryClientProvider>,
    )
    await user.upload(await screen.findByLabelText(/A list of transactions/), file)
    const finish = async () => {
      await user.click(await screen.findByRole('button', { name: 'Import 1 row' }))
      await waitFor(() => expect(onClose).toHaveBeenCalled())
      unmount()
    }
    return finish
  }
  await (
    await open()
  )()
  expect(await issued()).toBe(100.5)

  const finish = await open()
  await screen.findByText('Row 1: In the ledger already')
  expect(screen.getByRole('button', { name: 'Import 0 rows' })).toHaveProperty('disabled', true)
  await user.click(screen.getByRole('checkbox', { name: 'Record 1 row again that is in the ledger already' }))
  await finish()
  expect(await issued()).toBe(201)
})
