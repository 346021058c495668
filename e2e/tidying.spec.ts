import { expect, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

const file = (name: string) => ({ name, mimeType: 'text/csv', buffer: Buffer.from(`Name\n${name}`) })

test('files get their details by keyboard, and one that was dragged to the trash comes back', async ({ page }) => {
  const { email } = await newOwner(page.request, 'Tidy kiln')
  await signIn(page, email, '/brand/dam/files/workspace?view=list')
  const asking = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'Upload', exact: true }).click()
  await (await asking).setFiles([file('cobalt.csv'), file('celadon.csv')])
  await expect(page.getByRole('region', { name: 'Uploads' })).toContainText('2 files uploaded')

  await page.getByRole('button', { name: /^Tidy up/ }).click()
  const files = page.getByRole('list', { name: 'Waiting files' }).getByRole('button')
  await expect(files).toHaveCount(2)
  await expect(page.getByLabel('Title')).toBeFocused()
  const name = await files.first().getAttribute('aria-label')
  for (const keys of ['Spring glazes', 'Enter', 'glaze', 'Enter', 'Enter'])
    await (keys === 'Enter' ? page.keyboard.press(keys) : page.keyboard.type(keys))
  await expect(files).toHaveCount(1)
  await expect(files.first()).not.toHaveAccessibleName(name ?? '')

  await page.getByRole('link', { name: /^Files/ }).click()
  // Nobody has used the trash yet.
  await page.getByRole('navigation').getByText('More', { exact: true }).click()
  await page.getByRole('link', { name: new RegExp(`^${name}`) }).dragTo(page.getByRole('link', { name: /^Trash/ }))
  await page.getByRole('link', { name: /^Trash/ }).click()
  await page.getByRole('button', { name: `Delete ${name} for good` }).click()
  await page.getByRole('button', { name: 'Cancel' }).click()
  await page.getByRole('button', { name: 'Restore', exact: true }).click()
  await expect(page.getByText('The trash is empty')).toBeVisible()
})
