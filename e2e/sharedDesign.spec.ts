import { expect, test } from '@playwright/test'
import { member } from '~/tools/testPeople'
import { mailedLink } from './outbox'
import { signIn } from './signIn'

test('a guest opens a design with its password, answers, and stays outside once the link is off', async ({
  page,
  browser,
}) => {
  test.slow()
  const name = `Buyer ${crypto.randomUUID().slice(0, 8)}`
  await signIn(page, 'maya', '/create/projects')
  await page.getByRole('searchbox', { name: 'Search projects' }).fill('Spring fair deck')
  await page.getByRole('button', { name: 'More actions for Spring fair deck' }).click()
  await page.getByRole('menuitem', { name: 'Share' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('tab', { name: 'Links' }).click()
  await dialog.getByRole('radio', { name: 'Anyone with a link' }).click()
  await dialog.getByRole('button', { name: /Create link|New link/ }).click()
  await dialog.getByLabel('Who is it for?').fill(name)
  await dialog.getByLabel('Password', { exact: true }).fill('kiln')
  await dialog.getByRole('button', { name: 'Create link' }).click()
  const link = dialog.getByRole('listitem').filter({ hasText: name })
  const address = link.getByLabel('Address of the link')
  await expect(address).toHaveValue(/\/p\/d\//)

  const guest = await (await browser.newContext({ viewport: { width: 390, height: 844 } })).newPage()
  await guest.goto(await address.inputValue())
  const enter = async (password: string) => {
    await guest.getByLabel('Password', { exact: true }).fill(password)
    await guest.getByRole('button', { name: 'View design' }).click()
  }
  await enter('clay')
  await expect(guest.getByRole('alert')).toHaveText('That is not the password')
  await enter('kiln')
  await expect(guest.getByRole('heading', { name: 'Spring fair deck' })).toBeVisible()
  await expect(guest.getByText(/^1 of 12$/)).toBeVisible()
  await guest.keyboard.press('ArrowRight')
  await expect(guest.getByText(/^2 of 12$/)).toBeVisible()

  await guest.getByRole('button', { name: 'Pin a comment' }).click()
  await guest.getByRole('button', { name: 'Click where your comment belongs' }).click()
  await guest.getByLabel('Your name').fill(name)
  await guest.getByLabel('Write a comment').fill(`A larger booth for ${name}`)
  await guest.keyboard.press('Enter')
  await expect(guest.getByRole('button', { name: `Comment by ${name}` })).toBeVisible()
  await guest.getByRole('button', { name: 'Love it' }).click()
  await expect(guest.getByRole('button', { name: 'Love it' })).toHaveAttribute('aria-pressed', 'true')
  await guest.getByRole('button', { name: 'Approve' }).click()
  await guest.getByLabel('Note').fill('Ready to print')
  await guest.getByRole('dialog').getByRole('button', { name: 'Approve' }).click()
  await expect(guest.getByText('You approved this').filter({ visible: true })).toBeVisible()

  await dialog.getByRole('tab', { name: 'Responses' }).click()
  await expect(dialog.getByText(`${name} approved`)).toBeVisible()
  await expect(dialog.getByText(`A larger booth for ${name}`)).toBeVisible()
  await dialog.getByRole('tab', { name: 'Links' }).click()
  await link.getByRole('button', { name: 'More' }).click()
  await page.getByRole('menuitem', { name: 'Switch off' }).click()
  await expect(link.getByText('Switched off')).toBeVisible()
  await expect(guest.getByText('This link no longer works')).toBeVisible()
})

test('people and a group are given access, one gets another role, one loses it', async ({ page, request }) => {
  test.slow()
  const address = `${crypto.randomUUID().slice(0, 8)}@nordhem.example`
  await signIn(page, 'maya', '/create/projects')
  await page.getByRole('searchbox', { name: 'Search projects' }).fill('Fair booth wall')
  await page.getByRole('button', { name: 'More actions for Fair booth wall' }).click()
  await page.getByRole('menuitem', { name: 'Share' }).click()
  const dialog = page.getByRole('dialog')
  const field = dialog.getByLabel('Invite people, groups or addresses')
  for (const name of ['Aiko Maeda', 'Studio']) {
    await field.fill(name)
    await page.getByRole('option', { name }).click()
  }
  await field.fill(address)
  await dialog.getByRole('button', { name: 'Share', exact: true }).click()
  const rowOf = (name: string) => dialog.getByRole('listitem').filter({ hasText: name })
  await expect(rowOf(address)).toBeVisible({ timeout: 15_000 })
  await expect(rowOf('Studio')).toContainText('Can view')
  expect(await mailedLink(request, address)).toContain('/p/d/')

  await rowOf('Aiko Maeda').getByRole('button').click()
  await page.getByRole('menuitemcheckbox', { name: 'Can edit' }).click()
  await expect(rowOf('Aiko Maeda')).toContainText('Can edit')
  await rowOf(address).getByRole('button').click()
  await page.getByRole('menuitem', { name: 'Remove access' }).click()
  await expect(rowOf(address)).toBeHidden()
})

test('a guest without an account reads the document that a mail leads to, and finds it again', async ({
  page,
  request,
}) => {
  test.slow()
  const email = `${crypto.randomUUID()}@nordhem.example`
  const maya = await member('maya')
  const document = maya.from('studio_projects').select('id').eq('name', 'Nordhem launch plan')
  const { data } = await document.single().throwOnError()
  await maya.functions.invoke('grant-design-access', {
    body: { design_id: data.id, email, role: 'viewer', notify: true },
  })

  await page.goto(await mailedLink(request, email))
  await page.getByRole('link', { name: 'Email me a sign-in link' }).click()
  await page.getByRole('button', { name: 'Email me a link' }).click()
  await expect(page.getByText('Check your email')).toBeVisible()
  await page.goto(await mailedLink(request, email))
  await page.getByRole('button', { name: 'Sign in' }).click()
  const heading = page.getByRole('heading', { name: 'Before the launch' })
  await expect(heading).toBeVisible({ timeout: 15_000 })
  await page.goto('/home')
  await page.getByRole('link', { name: 'Nordhem launch plan' }).click()
  await expect(heading).toBeVisible({ timeout: 15_000 })
})
