/*
 * Asks the documents a question they can answer and one they cannot, within one conversation. The
 * answer must cite its source, and it must survive both moving about in the app and a full reload.
 * Locators are resolved anew at each use, so the same two serve throughout.
 */
import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

test('a question is answered from the documents, and its numbers lead to the passages', async ({ page }) => {
  await signIn(page, 'aiko', '/intelligence/brain/chat')
  const answer = page.getByRole('blockquote').filter({ hasText: 'The gas contract ends in December' })
  const question = page.getByRole('textbox', { name: 'Your question' })
  await question.fill('When does the gas contract end?')
  await question.press('Enter')
  await expect(answer).toBeVisible()
  await page
    .getByRole('region', { name: 'Sources' })
    .getByRole('link', { name: /Gas contract, summary/ })
    .click()
  await expect(page.getByRole('complementary', { name: /Gas contract/ })).toContainText('renews by itself')

  // Twice, as the second time nothing has changed since.
  for (const _ of [1, 2]) {
    await page.getByRole('link', { name: 'Wiki', exact: true }).click()
    await page.getByRole('link', { name: 'Ask AI' }).click()
    await expect(answer).toBeVisible()
  }
  // Made-up words match no document, so the reply must say so and name the closest documents
  // instead.
  await question.fill('Wvvk zzqx?')
  await question.press('Enter')
  const nothing = page.getByText('None of the documents that you can open answers this')
  await expect(nothing).toBeVisible()
  // The earlier answer has its sources too, hence the last region on the page.
  await expect(page.getByRole('region', { name: 'Sources' }).last()).toContainText('Closest documents')
  await page.reload()
  await expect(answer).toBeVisible()
  await expect(nothing).toBeVisible()
})
