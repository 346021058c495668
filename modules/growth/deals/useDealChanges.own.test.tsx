import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { setOmnarSession } from '~/packages/db/sessionStore'
import { newTeam } from '~/tools/testPeople'
import { useDealChanges } from './useDealChanges'

const team = await newTeam('owner')
const { workspaceId: workspace_id } = team
const { owner } = team.people
const client = new QueryClient()
const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={client}>{children}</QueryClientProvider>
)
const won: unknown[] = []

beforeAll(() => window.addEventListener('zorvex:deal-won', (event) => won.push((event as CustomEvent).detail)))
beforeEach(async () => {
  await backendClient.auth.signInWithPassword(owner)
  setOmnarSession({ user_id: owner.userId, tenant_id: workspace_id })
})

const triggers = async () => {
  const { data } = await owner.client.from('events').select('event_type').eq('workspace_id', workspace_id)
  return data?.map(({ event_type }) => event_type).sort()
}

it('writes down each change of a deal once, and tells workflows and the invoicing', async () => {
  const { result } = renderHook(useDealChanges, { wrapper })
  const deal = await result.current.create.mutateAsync({ name: 'Vases', value: 100, currency: 'EUR', company: null })
  expect(deal).toMatchObject({ stage: 'lead', owner_id: owner.userId })

  await result.current.update.mutateAsync({ id: deal.id, stage: 'won', value: 150 })
  await result.current.update.mutateAsync({ id: deal.id, priority: 'high' })
  expect(won).toEqual([
    {
      workspaceId: workspace_id,
      actorId: owner.userId,
      deal: { id: deal.id, name: 'Vases', value: 150, currency: 'EUR', contact_id: null, company_id: null },
    },
  ])
  const history = owner.client.from('hub_business_timeline').select('title, description').order('created_at')
  expect((await history).data).toEqual([
    { title: 'Created deal: Vases', description: null },
    { title: 'Updated deal: Vases', description: 'stage: lead → won, value: 100 → 150' },
    { title: 'Updated deal: Vases', description: null },
  ])
  const updated = 'SALES.DEAL.UPDATED'
  await vi.waitFor(async () =>
    expect(await triggers()).toEqual(['DEAL_CREATED', 'SALES.DEAL.STAGE_CHANGED', updated, updated]),
  )
})

it('takes a move back as it was, and fails where the rules let nothing through', async () => {
  const { result } = renderHook(useDealChanges, { wrapper })
  const values = { name: 'Tiles', stage: 'lost', lost_reason: 'Price', actual_close_date: '2026-01-05' }
  const { id } = await result.current.create.mutateAsync({ ...values, company: null })
  await result.current.moveStage.mutateAsync({ ids: [id], stage: 'lead' })
  await result.current.undoMove.mutateAsync([{ id, ...values }])
  const { data } = await owner.client.from('hub_deals').select('stage, lost_reason, actual_close_date').eq('id', id)
  expect(data).toEqual([{ stage: 'lost', lost_reason: 'Price', actual_close_date: '2026-01-05' }])
  await expect(result.current.update.mutateAsync({ id: crypto.randomUUID(), value: 1 })).rejects.toThrow()
})
