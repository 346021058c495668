import { expect as expectSoon, test } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'

/** A change passes through several requests before it is seen, on machines that are busy. */
const expect = expectSoon.configure({ timeout: 15_000 })

test('work is planned in a project of its own, and seen through by those to whom it is open', async ({ page }) => {
  const name = `Fair ${crypto.randomUUID().slice(0, 8)}`
  const { owner, member, workspace_id } = await newTeam(page.request, `Kiln of ${name}`)
  await signIn(page, owner.email, '/essentials/flow/projects/all?view=board')
  await page.getByRole('button', { name: 'Choose a project' }).click()
  await page.getByRole('menuitem', { name: 'New Project' }).click()
  const dialog = page.getByRole('dialog', { name: 'New Project' })
  await dialog.getByRole('textbox', { name: 'Name' }).fill(name)
  await dialog.getByRole('switch', { name: 'Private project' }).click()
  await dialog.getByRole('button', { name: 'Create project' }).click()
  await expect(page.getByRole('heading', { name })).toBeVisible()

  const column = (status: string) => page.getByRole('region', { name: status, exact: true })
  await column('To Do').getByRole('textbox').click()
  for (const title of ['Book the van', 'Hang the lamps']) {
    await page.keyboard.type(title)
    await page.keyboard.press('Enter')
  }
  const task = column('To Do').getByRole('link', { name: /Hang the lamps/ })
  await task.focus()
  for (const key of ['Space', 'ArrowUp', 'Space']) await page.keyboard.press(key)
  await expect(column('To Do').getByRole('link').first()).toContainText('Hang the lamps')

  await task.click()
  const sheet = page.getByRole('dialog')
  const status = sheet.locator('dt:text-is("Status") + dd')
  await status.getByRole('button').click()
  await page.getByRole('option', { name: 'Done' }).click()
  await expect(column('Done').getByRole('link', { name: /Hang the lamps/ })).toBeVisible()
  await sheet.getByRole('textbox', { name: 'Write a comment' }).fill('They hang: www.halden.example.')
  await page.keyboard.press('Enter')
  await expect(sheet.getByRole('link', { name: 'www.halden.example' })).toHaveAttribute(
    'href',
    'https://www.halden.example',
  )
  await expect(sheet.getByText('changed status to Done')).toBeVisible()
  await page.reload()
  await expect(column('To Do').getByRole('link')).toHaveCount(1)
  await expect(sheet.getByText('They hang')).toBeVisible()

  // What is refused comes back on any page, with all that was typed.
  await page.route(/\/rest\/v1\/hub_tasks\?/, (route) => route.fulfill({ status: 403, json: { code: '42501' } }), {
    times: 1,
  })
  await page.keyboard.press('Escape')
  await column('To Do').getByRole('textbox').fill('Pack the cups')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('button', { name: 'Open again' })).toBeVisible()
  await page.getByRole('link', { name: 'Home' }).first().click()
  await page.getByRole('button', { name: 'Open again' }).click()
  const again = page.getByRole('dialog', { name: 'New Task' })
  await expect(again.getByRole('textbox', { name: 'Title' })).toHaveValue('Pack the cups')
  await again.getByRole('button', { name: 'Create task' }).click()
  await expect(page.getByText('Task created')).toBeVisible()

  const search = { p_workspace_id: workspace_id, p_query: name }
  expect((await member.client.rpc('search_workspace', search)).data).toEqual([])
})
