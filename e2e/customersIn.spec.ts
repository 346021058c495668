import { expect, test } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'

/** As an older spreadsheet program writes it: semicolons, no Unicode, an empty column at the end. */
const file = (rows: string[]) => ({
  name: 'fair.csv',
  mimeType: 'text/csv',
  buffer: Buffer.from(rows.join('\r\n'), 'latin1'),
})

test('customers come in from a file and a service, each once, and their data is put right', async ({
  page,
  request,
}) => {
  const { owner } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  await signIn(page, owner.email, '/customers/companies?import')
  const dialog = page.getByRole('dialog')
  const many = Array.from({ length: 600 }, (_, index) => `Hus ${index};hus${index}.example;Oslo;`)
  const rows = ['Hvem;Webside;Notes;', 'Bjørk;https://bjork.example;;', 'BJØRK;;;', ';nobody.example;;', ...many]
  const chooseFile = () => page.locator('input[type=file]').setInputFiles(file(rows))
  await chooseFile()
  await expect(dialog.getByText('Please map a column to Company Name')).toBeVisible()
  const fill = async (column: string, field: string) => {
    await dialog.getByRole('combobox', { name: `${column} fills` }).click()
    await page.getByRole('option', { name: field }).click()
  }
  await fill('Hvem', 'Company name')
  await fill('Webside', 'Company name')
  await expect(dialog.getByText('Another column fills this field, too')).toHaveCount(2)
  await fill('Webside', 'Website')
  await expect(dialog.getByText('601 new, 1 exist already')).toBeVisible()
  await dialog.getByRole('button', { name: 'Start import' }).click()
  await dialog.getByRole('button', { name: 'Close' }).first().click()

  // It goes on over other pages, and its news leads back to what became of each line.
  await page.getByRole('button', { name: /^Catch Up/ }).click()
  await page.getByRole('button', { name: /Imported: fair.csv/ }).click()
  await expect(dialog.getByText('Line 4')).toBeVisible()
  await expect(dialog.getByText('Without a name')).toBeVisible()
  await dialog.getByRole('button', { name: 'Import more' }).click()

  await dialog.getByRole('radio', { name: 'Contacts' }).click()
  await dialog.getByRole('button', { name: 'HubSpot' }).click()
  await dialog.getByLabel('Access token').fill('pat-wrong')
  await dialog.getByRole('button', { name: 'Connect', exact: true }).click()
  await expect(dialog.getByText('HubSpot does not know this key')).toBeVisible()
  await dialog.getByLabel('Access token').fill('pat-good-kiln-4f2a')
  await dialog.getByRole('button', { name: 'Connect', exact: true }).click()
  await dialog.getByRole('radio', { name: /Fair visitors/ }).click()
  await dialog.getByRole('button', { name: 'Start import' }).click()
  await expect(dialog.getByText('230', { exact: true })).toBeVisible()
  await dialog.getByRole('button', { name: 'Done' }).click()

  await page.getByRole('main').getByRole('button', { name: 'More', exact: true }).click()
  await page.getByRole('menuitem', { name: 'Check data' }).click()
  const score = page.getByRole('region', { name: 'Data quality' }).getByRole('status')
  await expect(score).toHaveText('95%')
  await expect(page.getByText('none → hub0.example')).toBeVisible()
  await page.getByRole('button', { name: 'Fix Hub 0' }).click()
  await expect(page.getByText('none → hub0.example')).toBeHidden()
  await page.getByRole('button', { name: /^Fix all/ }).click()
  await expect(score).toHaveText('100%')
})
