import { QueryClient } from '@tanstack/react-query'
import { expect, it } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { backendItself, newTeam } from '~/tools/testPeople'
import { agreementTemplatesQuery } from './useAgreementTemplates'

it('offers the agreements of a workspace that are still in use, the newest first', async () => {
  const { workspaceId: tenant_id, people } = await newTeam('owner')
  const rows = [
    { name: 'Supply', status: 'active', created_at: '2026-05-01T10:00:00Z' },
    { name: 'Terms of 2019', status: 'archived', created_at: '2026-05-02T10:00:00Z' },
    { name: 'Studio visit', status: 'draft', created_at: '2026-05-03T10:00:00Z' },
  ]
  const templates = backendItself().from('inkvalor_agreement_templates')
  await templates.insert(rows.map((row) => ({ ...row, tenant_id, workspace_id: tenant_id }))).throwOnError()
  await backendClient.auth.signInWithPassword(people.owner)
  const queryClient = new QueryClient()
  const found = await queryClient.fetchQuery(agreementTemplatesQuery(tenant_id))
  expect(found.map(({ name }) => name)).toEqual(['Studio visit', 'Supply'])
  expect(await queryClient.fetchQuery(agreementTemplatesQuery(''))).toEqual([])
})
