import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { addressOf } from '~/packages/db/authRetryFetch'
import { setOmnarSession } from '~/packages/db/sessionStore'
import * as toasts from '~/shared/ui/showToast'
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

const dealOf = async (id: string) => {
  const found = owner.client
    .from('hub_deals')
    .select('stage, lost_reason, actual_close_date, custom_fields')
    .eq('id', id)
  return (await found.single().throwOnError()).data
}

it('tells the invoicing of a deal that is won, once', async () => {
  const { result } = renderHook(useDealChanges, { wrapper })
  const deal = await result.current.create.mutateAsync({ name: 'Vases', value: 100, currency: 'EUR', company: null })
  expect(deal).toMatchObject({ stage: 'lead', owner_id: owner.userId })
  await result.current.update.mutateAsync({ id: deal.id, stage: 'won', value: 150 })
  await result.current.update.mutateAsync({ id: deal.id, value: 160 })
  expect(won).toEqual([
    {
      workspaceId: workspace_id,
      actorId: owner.userId,
      deal: { id: deal.id, name: 'Vases', value: 150, currency: 'EUR', contact_id: null, company_id: null },
    },
  ])
})

it('moves any number of deals by one request, and takes it back by another', async () => {
  const told = vi.spyOn(toasts, 'showToast').mockReturnValue()
  const { result } = renderHook(useDealChanges, { wrapper })
  const { create, moveStage } = result.current
  const lost = { stage: 'lost', lost_reason: 'Price', actual_close_date: '2026-01-05' }
  const { id: second } = await create.mutateAsync({ name: 'Cups', stage: 'proposal', company: null })
  const { id: first } = await create.mutateAsync({ name: 'Tiles', ...lost, company: null })

  const requests = vi.spyOn(globalThis, 'fetch')
  moveStage({ ids: [second, first], stage: 'won' })
  await vi.waitFor(() => expect(told).toHaveBeenCalled())
  expect(told.mock.lastCall?.[0]).toMatchObject({ title: '2 deals moved to Won', text: 'Cups, Tiles' })
  expect(await dealOf(first)).toMatchObject({ stage: 'won', lost_reason: null })
  told.mock.lastCall?.[0].action?.onClick()
  await vi.waitFor(async () => expect(await dealOf(first)).toMatchObject(lost))
  expect(await dealOf(second)).toMatchObject({ stage: 'proposal', actual_close_date: null })
  const changes = requests.mock.calls.filter(([address]) => /change_records/.test(addressOf(address)))
  expect(changes).toHaveLength(2)
})

it('keeps both of two changes at a time to the fields of the workspace, and fails where the rules let nothing through', async () => {
  const { result } = renderHook(useDealChanges, { wrapper })
  const { create, update } = result.current
  const { id } = await create.mutateAsync({ name: 'Bowls', company: null })
  await Promise.all([
    update.mutateAsync({ id, custom_fields: { priority: 'high' } }),
    update.mutateAsync({ id, custom_fields: { deal_type: 'renewal' } }),
  ])
  expect((await dealOf(id)).custom_fields).toEqual({ priority: 'high', deal_type: 'renewal' })
  await expect(update.mutateAsync({ id: crypto.randomUUID(), value: 1 })).rejects.toThrow()
})
