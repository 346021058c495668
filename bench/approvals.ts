import { signIn } from '~/e2e/signIn'
import { bench, openingTime } from '~/tools/bench'
import { backendItself, newTeam } from '~/tools/testPeople'

export default bench(async ({ browser, address }) => {
  const { workspaceId, people } = await newTeam('owner')
  const { owner } = people
  const decided = (index: number) => ({
    workspace_id: workspaceId,
    entity_type: 'deal',
    approval_type: 'deal_discount',
    message: `Approval number ${index}`,
    approver_ids: [owner.userId],
    status: 'approved',
    approved_by: owner.userId,
    created_at: new Date(Date.UTC(2026, 0, 1, 0, index)).toISOString(),
  })
  const add = (from: number, to: number) =>
    backendItself()
      .from('workflow_approvals')
      .insert(Array.from({ length: to - from }, (_, index) => decided(from + index)))
      .throwOnError()

  await add(0, 50)
  const page = await browser.newPage({ baseURL: address })
  const list = '/essentials/flow/approvals?show=decided'
  await signIn(page, owner.email, list)
  const few = await openingTime(page, list)
  for (let at = 50; at < 10_000; at += 1000) await add(at, Math.min(10_000, at + 1000))
  const many = await openingTime(page, list)
  await page.close()
  return { 'A list of 10,000 decided approvals, against one of 50 (at most 2)': `× ${(many / few).toFixed(1)}` }
})
