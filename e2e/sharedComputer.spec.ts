import { expect, test, type Page } from '@playwright/test'
import { sampleId } from '~/backend/server/samples/sample'
import { signIn, signInByForm, signOut } from './signIn'

/** Everything that pages have written into this browser, but for the files of the application. */
const allKept = (page: Page) =>
  page.evaluate(async () => {
    const answer = <T>(request: IDBRequest<T>) =>
      new Promise<T>((resolve, reject) => {
        request.onsuccess = () => resolve(request.result)
        request.onerror = () => reject(request.error)
      })
    const kept: unknown[] = [Object.entries(localStorage), Object.entries(sessionStorage)]
    for (const { name = '' } of await indexedDB.databases()) {
      const database = await answer(indexedDB.open(name))
      for (const store of database.objectStoreNames)
        kept.push(name, await answer(database.transaction(store).objectStore(store).getAll()))
      database.close()
    }
    for (const name of await caches.keys())
      kept.push((await (await caches.open(name)).keys()).map(({ url }) => new URL(url).pathname))
    return JSON.stringify(kept)
  })

test('at a shared computer no customer is left when somebody signs out, and the next person sees nothing of them', async ({
  page,
  context,
}) => {
  test.slow()
  const letter = `/create/document-editor?id=${sampleId('Letter to members, document')}`
  await signIn(page, 'maya', letter)
  await page.getByRole('tab', { name: 'Merge' }).click()
  await page.getByRole('button', { name: 'Write to many people' }).click()
  const names = Array.from({ length: 200 }, (_, place) => `Customer${place},Grue`)
  const buffer = Buffer.from(['first_name,last_name', ...names].join('\n'))
  const wizard = page.getByRole('dialog', { name: 'Write to many people' })
  await wizard.locator('input[type="file"]').setInputFiles({ name: 'customers.csv', mimeType: 'text/csv', buffer })
  await expect(wizard.getByRole('combobox', { name: 'First name' })).toHaveText('first_name')

  await page.goto('/customers/contacts')
  await page.getByRole('table').getByRole('link').first().click()
  const contact = page.url()
  const note = page.getByRole('region', { name: 'Note or call' }).getByRole('textbox').first()
  await note.fill('Customer Grue wants 300 plates')

  // A second tab stays open meanwhile.
  const other = await context.newPage()
  await other.goto('/customers/contacts')
  await other.getByRole('table').getByRole('link').first().click()
  await expect(other.getByRole('region', { name: 'Note or call' })).toBeVisible()

  await page.goto('/finance/reports')
  await page.getByRole('button', { name: 'Add schedule' }).click()
  await page.getByRole('textbox', { name: 'For' }).fill('board@halden.example')
  await page.getByRole('button', { name: 'Save', exact: true }).click()
  await expect(page.getByText('board@halden.example')).toBeVisible()
  expect(await allKept(page)).toContain('Customer199')

  await signOut(page)
  await expect(other).toHaveURL('/auth/login')
  const shown = new RegExp(`Grue|Customer|contacts|${contact.split('/').at(-1)}|maya@`)
  for (const left of [page, other]) await expect.poll(() => allKept(left)).not.toMatch(shown)

  await signInByForm(page, 'elin')
  await page.goto('/finance/reports')
  await expect(page.getByRole('button', { name: 'Add schedule' })).toBeVisible()
  await expect(page.getByText('board@halden.example')).toBeHidden()
  await page.goto('/home')
  await signOut(page)

  await signInByForm(page, 'maya')
  await page.goto('/finance/reports')
  await expect(page.getByText('board@halden.example')).toBeVisible()
})
