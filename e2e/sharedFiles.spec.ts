import { expect, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

test('a file goes to somebody outside by a link with a password, once, and stays in the house when it is denied', async ({
  page,
  browser,
}) => {
  const { email } = await newOwner(page.request, 'Press kiln')
  await signIn(page, email, '/brand/dam/files/workspace')
  const asking = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'Upload', exact: true }).click()
  await (await asking).setFiles({ name: 'facts.txt', mimeType: 'text/plain', buffer: Buffer.from('Three kilns') })
  await page.getByRole('link', { name: /^facts.txt/ }).click()
  const share = page.getByRole('button', { name: 'Share', exact: true })
  await share.click()
  await page.getByRole('button', { name: 'Password, last day and more' }).click()
  await page.getByRole('button', { name: 'Create link' }).click()
  await page.getByRole('textbox', { name: 'Password' }).fill('kiln')
  await page.getByLabel('Maximum downloads').fill('1')
  await page.getByRole('button', { name: 'Create link' }).click()
  const link = page.getByRole('textbox', { name: 'Address of the link' })
  await expect(link).toHaveValue(/\/p\/f\//)

  const visitor = await (await browser.newContext()).newPage()
  await visitor.goto(await link.inputValue())
  const password = visitor.getByLabel('Password', { exact: true })
  await password.fill('clay')
  await visitor.getByRole('button', { name: 'Open' }).click()
  await expect(visitor.getByText('That is not the password')).toBeVisible()
  await password.fill('kiln')
  await visitor.getByRole('button', { name: 'Open' }).click()
  const download = visitor.waitForEvent('download')
  await visitor.getByRole('button', { name: 'Download' }).click()
  expect((await download).suggestedFilename()).toBe('facts.txt')
  await visitor.reload()
  await expect(visitor.getByText('This link no longer works')).toBeVisible()
  await visitor.context().close()

  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: 'More', exact: true }).click()
  await page.getByRole('menuitem', { name: 'Permissions' }).click()
  await page.getByRole('group', { name: /Share/ }).getByRole('button', { name: 'Denied' }).click()
  await page.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByRole('complementary').getByText('Blocked')).toBeVisible()
  await expect(share).toBeDisabled()
})
