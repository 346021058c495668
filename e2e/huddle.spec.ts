import { expect, test } from '@playwright/test'
import { newTeam } from './people'
import { signIn } from './signIn'
import { withFakeMedia } from './withFakeMedia'

test.use({
  permissions: ['microphone'],
  launchOptions: withFakeMedia,
})

test('a colleague joins a huddle by one press, and the conversation says how long it took', async ({
  page,
  browser,
  request,
}) => {
  test.slow()
  const { owner, member } = await newTeam(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  await signIn(page, owner.email, '/chat')
  await page.getByRole('button', { name: 'Start a huddle' }).click()
  const huddle = page.getByRole('region', { name: 'Huddle' })
  await expect(huddle.getByText('You', { exact: true })).toBeVisible()

  const other = await (await browser.newContext({ permissions: ['microphone'] })).newPage()
  await signIn(other, member.email, '/chat')
  await other.getByRole('button', { name: /join them$/ }).click()
  await expect(huddle.getByRole('listitem')).toHaveCount(2)
  await other.getByRole('button', { name: 'Leave', exact: true }).click()
  await expect(huddle.getByRole('listitem')).toHaveCount(1)
  await page.getByRole('button', { name: 'Leave', exact: true }).click()
  await expect(page.getByText(/^A huddle took/)).toBeVisible()
  await page.goto('/chat?view=huddles')
  await expect(page.getByRole('link', { name: /general.*Åse, Bo/ })).toBeVisible()
})
