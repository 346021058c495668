import { expect, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

const kiln = (name: string, text: string) => ({ name, mimeType: 'text/csv', buffer: Buffer.from(text) })

test('files are uploaded beside another page, found, replaced, told of and deleted with a way back', async ({
  page,
}) => {
  const { email } = await newOwner(page.request, 'File kiln')
  await signIn(page, email, '/brand/dam/files')
  const upload = async (...files: ReturnType<typeof kiln>[]) => {
    const asking = page.waitForEvent('filechooser')
    await page.getByRole('button', { name: 'Upload', exact: true }).click()
    await (await asking).setFiles(files)
  }
  await upload(kiln('prices.csv', 'Cup,Price\nBowl,18'), kiln('empty.csv', ''))
  await page.getByText('More', { exact: true }).click()
  await page.getByRole('link', { name: 'My Files' }).click()
  const card = page.getByRole('region', { name: 'Uploads' })
  await expect(card).toContainText('1 file uploaded')
  await expect(card).toContainText('The file is empty')
  await card.getByRole('button', { name: 'Close' }).click()

  await page.getByRole('link', { name: /^Files/ }).click()
  await upload(kiln('the same.csv', 'Cup,Price\nBowl,18'))
  await expect(card).toContainText('1 file is already here')
  await card.getByRole('button', { name: 'Skip' }).click()

  await page.getByRole('link', { name: /^prices.csv/ }).click()
  await expect(page.getByRole('cell', { name: 'Bowl' })).toBeVisible()
  await page.getByRole('tab', { name: 'Versions' }).click()
  const asking = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'Replace file' }).click()
  await (await asking).setFiles(kiln('new.csv', 'Cup,Price\nVase,40'))
  await expect(page.getByRole('cell', { name: 'Vase' })).toBeVisible()
  await page.getByRole('tab', { name: 'Comments' }).click()
  await page.getByRole('textbox', { name: 'Write a comment' }).fill('Is this **final**?')
  await page.getByRole('button', { name: 'Comment', exact: true }).click()
  await expect(page.getByRole('strong')).toHaveText('final')

  await page.getByRole('button', { name: 'Back to the files' }).click()
  const tile = page.getByRole('link', { name: /^prices.csv/ })
  await page.getByRole('checkbox', { name: 'Choose prices.csv' }).check()
  await page.getByRole('toolbar').getByRole('button', { name: 'More' }).click()
  await page.getByRole('menuitem', { name: 'Delete' }).click()
  await expect(tile).toBeHidden()
  await page.getByRole('button', { name: 'Undo' }).click()
  await expect(tile).toBeVisible()
})
