import { expect, test } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'

test('somebody is hired, asks for an afternoon off, and has half a day less once it is approved', async ({
  page,
  browser,
  request,
}) => {
  const { owner, member, workspace_id } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  const days = { leave_type: 'annual', default_days: 20, prorate_first_year: false }
  await owner.client
    .from('leave_policies')
    .insert({ workspace_id, name: 'Annual leave', ...days })
    .throwOnError()
  await signIn(page, owner.email, '/hr/employees')
  await expect(page.getByRole('heading', { name: 'Add your first person' })).toBeVisible()
  await page.getByRole('button', { name: 'New Employee' }).first().click()
  const form = page.getByRole('dialog', { name: 'New Employee' })
  await form.getByLabel('Name').fill('Bo Vik')
  await form.getByLabel('Work email').fill(member.email)
  await form.getByRole('button', { name: 'Create employee' }).click()
  await expect(page.getByRole('link', { name: 'Bo Vik' })).toBeVisible()

  const phone = await (await browser.newContext({ viewport: { width: 390, height: 844 } })).newPage()
  await signIn(phone, member.email, '/ops/member/leave')
  await expect(phone.getByText('20 of 20 left')).toBeVisible()
  await phone.getByRole('button', { name: 'Ask for leave' }).click()
  const leave = phone.getByRole('dialog', { name: 'Ask for leave' })
  // A Thursday of this year, whichever day it is today.
  const thursday = new Date(new Date().getFullYear(), 2, 1)
  thursday.setDate(thursday.getDate() + ((11 - thursday.getDay()) % 7))
  await leave.getByLabel('First day').fill(thursday.toLocaleDateString('en-US', { dateStyle: 'medium' }))
  await leave.getByLabel('Only part of the day').check()
  await leave.getByLabel('Which part').click()
  await phone.getByRole('option', { name: 'Off afternoon (PM)' }).click()
  await leave.getByRole('button', { name: 'Send request' }).click()
  await expect(phone.getByText('Waiting', { exact: true })).toBeVisible()

  await page.getByRole('link', { name: 'Leave', exact: true }).click()
  await page.getByRole('button', { name: 'Approve' }).click()
  await expect(page.getByText('Request approved')).toBeVisible()
  await expect(phone.getByText('19.5 of 20 left')).toBeVisible()
})
