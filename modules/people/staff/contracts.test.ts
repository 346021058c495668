import { expect, it } from 'vitest'
import { backendClient } from '~/packages/db/backendClient'
import { newTeam } from '~/tools/testPeople'
import { writeContract } from './contracts'

it('carries the notice and the trial period of a template into contracts, and into their words', async () => {
  const { workspaceId: workspace_id, people } = await newTeam('hr_admin')
  await backendClient.auth.signInWithPassword(people.hr_admin)
  const [employeeId, id] = [crypto.randomUUID(), crypto.randomUUID()]
  const person = { id: employeeId, workspace_id, legal_name: 'Siv Moe', employment_status: 'onboarding' }
  await backendClient
    .from('employees')
    .insert({ ...person, start_date: '2099-08-31' })
    .throwOnError()
  const terms = { notice_period_months: 3, probation_months: 6 }
  const content = '<p>{{notice_period}} until {{end_date}}</p>'
  const { data: template } = await backendClient
    .from('employment_arrangements')
    .insert({ workspace_id, name: 'Potters', content, ...terms })
    .select()
    .single()
    .throwOnError()
  const wish = {
    id,
    employeeId,
    template,
    title: 'Contract',
    startDate: '2099-08-31',
    endDate: '2100-08-30',
  }
  const write = (noticePeriodDays: number | null) =>
    writeContract(workspace_id, { ...wish, noticePeriodDays, governingLaw: '' })
  expect(await write(null)).toMatchObject({
    notice_period_days: 90,
    html_content: '<p>3 months until 30 August 2100</p>',
  })
  expect(await write(14)).toMatchObject({
    notice_period_days: 14,
    html_content: '<p>14 days until 30 August 2100</p>',
  })
  const german = '<p>Die Kündigungsfrist ist {{notice_period}}, und der Vertrag endet am {{end_date}}.</p>'
  const wished = { ...wish, template: { ...template, content: german }, noticePeriodDays: 14, governingLaw: '' }
  expect((await writeContract(workspace_id, wished)).html_content).toBe(
    '<p>Die Kündigungsfrist ist 14 Tage, und der Vertrag endet am 30. August 2100.</p>',
  )
  const { data } = await backendClient.from('employees').select('probation_end_date').eq('id', employeeId).single()
  expect(data).toEqual({ probation_end_date: '2100-02-28' })
})
