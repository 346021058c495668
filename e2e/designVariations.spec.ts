import { expect, test } from '@playwright/test'
import { newDesign } from './design'
import { signIn } from './signIn'

test('a table becomes one design with a version for each row, without the row whose picture is none', async ({
  page,
}) => {
  const text = { type: 'text', fontSize: 40, fontFamily: 'Golos Text' }
  const address = await newDesign([
    { x: 100, y: 100, width: 600, height: 56, fill: '#33483f', text: 'Your name', mergeTag: 'name', ...text },
    {
      x: 100,
      y: 300,
      width: 200,
      height: 200,
      fill: '#fff',
      type: 'image',
      mergeTag: 'portrait',
      mergeField: 'imageSrc',
    },
  ])
  await signIn(page, 'aiko', `${address}&panel=placeholders`)
  await page.getByRole('button', { name: 'Generate variations' }).click()
  const wizard = page.getByRole('dialog', { name: 'Generate variations' })
  const portrait = (name: string) => `https://halden.example/people/${name}.svg`
  const rows = [
    'Full name;Photo',
    `Aiko;${portrait('aiko')}`,
    'Elin;https://halden.example/contact',
    `Ida;${portrait('ida')}`,
  ]
  const choose = (name: string, content: string) =>
    wizard.locator('input[type="file"]').setInputFiles({ name, mimeType: 'text/csv', buffer: Buffer.from(content) })
  await choose('empty.csv', 'Full name;Photo\n')
  await expect(wizard.getByText(/has only its heading/)).toBeVisible()
  await choose('badges.csv', rows.join('\n'))
  await expect(wizard.getByRole('combobox', { name: 'Name' })).toHaveText('Full name')
  await expect(wizard.getByRole('combobox', { name: 'Portrait' })).toHaveText('Photo')
  await wizard.getByRole('button', { name: 'Preview', exact: true }).last().click()
  await expect(wizard.getByText('1 row has an image that cannot be used')).toBeVisible()

  await page.reload()
  await page.getByRole('button', { name: 'Generate variations' }).click()
  await wizard.getByRole('button', { name: 'Row 2: Elin' }).click()
  await wizard.getByRole('switch', { name: 'Leave this row out' }).check()
  await wizard.getByRole('button', { name: 'Continue' }).click()
  await wizard.getByRole('button', { name: 'Make one design of 2 rows' }).dblclick()
  await wizard.getByRole('button', { name: 'Open the new design' }).click()
  await expect(page.getByText('Page 1 of 2')).toBeVisible()
  await expect(page.locator('[role="application"] [data-element-id]', { hasText: 'Aiko' })).toBeVisible()
})
