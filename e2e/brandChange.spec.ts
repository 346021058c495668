import { expect, test } from '@playwright/test'
import { askProjects } from '~/tools/testPeople'
import { newOwner } from './people'
import { signIn } from './signIn'

test('own typefaces come in by their families, and a changed colour reaches the designs that wear it', async ({
  page,
  request,
}) => {
  const { email, client, workspace_id } = await newOwner(request, 'Kiln of colours', { hasLogo: false })
  const session = (await client.auth.getSession()).data.session!
  const id = crypto.randomUUID()
  const cup = { id: 'cup', type: 'rectangle', x: 0, y: 0, width: 400, height: 400, fill: '#31558c' }
  const pages = [{ id: 'p1', name: 'Front', width: 400, height: 400, elements: [cup] }]
  await askProjects({ session }, 'POST', { id, name: 'Blue cup', workspace_id, pages })
  const colors = [{ id: 'c1', name: 'Cobalt', hex: '#31558c' }]
  const kit = { action: 'create', workspace_id, name: 'Kiln', colors, fonts: [] }
  await client.functions.invoke('brand-kits-api', { body: kit })

  await signIn(page, email, '/brand/hub?section=fonts')
  await page.getByRole('button', { name: 'Upload fonts' }).first().click()
  const folder = 'app/public/fonts/documents'
  await page.locator('input[type="file"]').setInputFiles(`${folder}/caveat-latin-400-normal.woff2`)
  await page.getByRole('button', { name: 'Continue' }).click()
  await page.getByRole('button', { name: 'Save fonts' }).click()
  await expect(page.getByRole('button', { name: 'Caveat', exact: true })).toBeVisible()

  await page.getByRole('tab', { name: 'Overview' }).click()
  await page.getByRole('button', { name: 'Edit', exact: true }).click()
  await page.getByRole('button', { name: /Cobalt/ }).click()
  await page.getByRole('textbox', { name: /hex/i }).fill('#0a7f5a')
  await page.keyboard.press('Enter')
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: 'Save', exact: true }).click()
  await expect(page.getByRole('heading', { name: 'Update 1 design?' })).toBeVisible({ timeout: 20_000 })
  await page.getByRole('button', { name: 'Update', exact: true }).click()
  const fill = async () => Object(await askProjects({ session }, 'GET', `?id=${id}`)).content.pages[0].elements[0].fill
  await expect.poll(fill).toBe('#0A7F5A')

  const { data: job } = await client.from('background_jobs').select('id').single().throwOnError()
  await page.goto(`/brand/hub?change=${job.id}`)
  await page.getByRole('button', { name: 'Undo in all designs' }).click()
  await expect.poll(fill).toBe('#31558c')
})
