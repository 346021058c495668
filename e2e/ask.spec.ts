import { expect, test } from '@playwright/test'
import { signIn } from './signIn'

test('a question is answered from the documents, and its numbers lead to the passages', async ({ page }) => {
  await signIn(page, 'aiko', '/intelligence/brain/chat')
  const answer = page.getByRole('blockquote').filter({ hasText: 'The gas contract ends in December' })
  const question = page.getByRole('textbox', { name: 'Your question' })
  await question.fill('When does the gas contract end?')
  await question.press('Enter')
  await expect(answer).toBeVisible()
  await page.getByRole('link', { name: /Gas contract, summary/ }).click()
  await expect(page.getByRole('complementary', { name: /Gas contract/ })).toContainText('renews by itself')

  await page.getByRole('link', { name: 'Ask AI' }).click()
  await expect(answer).toBeVisible()
  await page.reload()
  await expect(answer).toBeVisible()
})
