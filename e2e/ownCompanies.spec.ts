/*
 * Takes a made-up registry extract through the whole life of a company in the browser: read,
 * corrected, saved, edited again, asked to be removed, and chosen for the invoices. It is one test
 * whose steps build on each other, as the later ones need the company that the first save creates.
 * The removal is only opened to read its dialog, so the company is still there for the invoices.
 */
import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

const extract = `Organisasjonsnummer: 912 345 675
Foretaksnavn: Vik Keramikk AS
Forretningsadresse: Strandgata 9, 5003 Bergen, Norge
Antall aksjer: 30 000
Aksjonærer
Åse Vik 20 000
Kari Lunde 10 000`

test('a company is read from its extract, corrected, saved with its holders, and chosen for the invoices', async ({
  page,
}) => {
  await signIn(page, 'maya', '/ops/entity/new')
  await page.getByRole('tab', { name: 'Read a document' }).click()
  const file = { name: 'extract.txt', mimeType: 'text/plain', buffer: Buffer.from(extract) }
  await page.getByLabel('Registry extract').setInputFiles(file)
  const name = page.getByRole('textbox', { name: 'Name', exact: true })
  await expect(name).toHaveValue('Vik Keramikk AS')
  await expect(name).toHaveAccessibleDescription('Suggested')
  await name.fill('Vik Keramikk')
  await expect(name).not.toHaveAccessibleDescription('Suggested')
  await page.getByRole('button', { name: 'Save changes' }).click()

  await page.getByRole('link', { name: /Vik Keramikk AS/ }).click()
  // Saved twice in a row, nobody else is in the way.
  for (const city of ['Oslo', 'Bergen']) {
    await page.getByRole('textbox', { name: 'City' }).fill(city)
    await page.getByRole('button', { name: 'Save changes' }).click()
    // The button going away is the sign that the save is through; without this wait the second
    // city could be typed while the first is still being saved.
    await expect(page.getByRole('button', { name: 'Save changes' })).toBeHidden()
  }
  await page.getByRole('button', { name: 'Remove entity' }).click()
  // The two are Åse Vik and Kari Lunde, the holders listed in the extract.
  await expect(page.getByRole('dialog').getByRole('listitem').filter({ hasText: 'Holdings' })).toContainText('2')

  await page.goto('/customers/invoices')
  await page.getByRole('button', { name: 'Entity: Halden Ceramics' }).click()
  await page.getByRole('menuitemcheckbox', { name: 'Vik Keramikk' }).click()
  await expect(page.getByText('No invoices yet')).toBeVisible()
  await page.reload()
  await expect(page.getByRole('button', { name: 'Entity: Vik Keramikk' })).toBeVisible()
})
