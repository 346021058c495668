import { expect, test } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'

test('the first visit leads to ideas, and an idea of one’s own to its day', async ({ page }, { retry }) => {
  // A first visit is one only once.
  await signIn(page, ['aiko', 'jonas', 'priya'][retry]!, '/create/glinto')
  await page.getByRole('button', { name: 'Creative' }).click()
  await page.getByRole('button', { name: 'Skip the questions' }).click()
  await expect(page.getByRole('button', { name: 'Make this post' })).toBeVisible({ timeout: 20_000 })
  await page.getByRole('button', { name: 'Fresh ideas' }).click()
  await expect(page.getByText('Content is already fresh!')).toBeVisible()

  // A script that comes from a trend can be taken back.
  await page.getByRole('button', { name: 'Trends' }).click()
  await page.getByRole('dialog').getByRole('button').filter({ hasText: 'Trending' }).first().click()
  await expect(page.getByRole('button', { name: 'Back', exact: true })).toBeVisible()
  await page.getByRole('button', { name: 'Undo', exact: true }).click()
  await expect(page.getByRole('tab', { name: 'Today', selected: true })).toBeVisible()

  // What was typed outlives the page.
  await page.getByRole('button', { name: 'New post' }).click()
  await page.getByLabel('What is it about?').fill('opening the kiln at dawn')
  await page.reload()
  const dialog = page.getByRole('dialog', { name: 'New post' })
  await expect(dialog.getByLabel('What is it about?')).toHaveValue('opening the kiln at dawn')
  await dialog.getByRole('button', { name: 'Write the post' }).click()
  await dialog.getByRole('button', { name: 'Use this post' }).click()
  await expect(page.getByRole('heading', { name: 'Opening the kiln at dawn' })).toBeVisible()

  await page.getByRole('button', { name: 'Plan and edit' }).click()
  await page.getByRole('switch', { name: 'Plan it' }).click()
  await page.getByLabel('Post on').fill('2031-05-14')
  await page.getByLabel('Post on').press('Tab')
  await page.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByText(/Post on (14 May|May 14,) 2031/)).toBeVisible()

  await page.goto('/create/glinto?tab=calendar&day=2031-05-14')
  await page.getByRole('button', { name: /^Opening the kiln at dawn/ }).click()
  await expect(page.getByText('[Look into the camera]')).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('tab', { name: 'Calendar', selected: true })).toBeVisible()
})

test('a day without more ideas says so, and is not asked for them again and again', async ({ page, request }) => {
  let asked = 0
  await page.route('**/glinto-generate-background-content', (route) => {
    asked += 1
    return route.fulfill({ json: { is_fresh: true } })
  })
  const { owner } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  await signIn(page, owner.email, '/create/glinto')
  await page.getByRole('button', { name: 'Skip the questions' }).click()
  await expect(page.getByText('No ideas left for today')).toBeVisible()
  await page.getByRole('button', { name: 'Fresh ideas' }).click()
  await expect(page.getByText('Those were all for today. New ideas come tomorrow.')).toBeVisible()
  expect(asked).toBeLessThanOrEqual(3)
})
