/*
 * Browser tests of the help button: a typed question leads to the form that settles it, and tours
 * can be left and taken up again. Both work through the page and then look behind it, the first
 * into the outbox of sent mails, the second into the user_onboarding table through the owner's
 * client.
 */
import { expect, test } from '@playwright/test'
import { newOwner } from './people'
import { signIn } from './signIn'

test('a question about invitations leads to an invitation that arrives', async ({ page }) => {
  await signIn(page)
  await page.getByRole('button', { name: 'Help', exact: true }).click()
  await page.getByLabel('Your question').fill('how do I invite a member')
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: 'Open invitations' }).click()
  // A random address, so that the list and the outbox can only show the invitation of this run.
  const email = `${crypto.randomUUID()}@people.example`
  await page.getByLabel('Email addresses').fill(email)
  await page.getByRole('button', { name: 'Send invitation' }).click()
  await expect(page.getByRole('main').getByRole('listitem').filter({ hasText: email })).toBeVisible()
  const mails = await page.request.get(`/outbox?to=${email}`, { headers: { accept: 'application/json' } })
  // An array in toMatchObject must match in length too, so exactly one mail may have gone to this
  // address.
  expect(await mails.json()).toMatchObject([{ link: { href: expect.stringContaining('/auth/accept-invite?token=') } }])
})

test('tours follow one another, go on where they were left, and are remembered on every device', async ({
  page,
  request,
}) => {
  const { email, client } = await newOwner(request, `Kiln ${crypto.randomUUID().slice(0, 8)}`)
  await signIn(page, email)
  const takeAll = async () => {
    await page.getByRole('button', { name: 'Help', exact: true }).click()
    await page.getByRole('button', { name: 'Guides and first steps' }).click()
    await page.getByRole('tab', { name: 'First steps' }).click()
    await page.getByRole('button', { name: 'Take them all' }).click()
  }
  // Waiting for the named dialog first keeps Enter from reaching the step before it.
  const next = async (step: string) => {
    await expect(page.getByRole('dialog', { name: step })).toBeVisible()
    await page.keyboard.press('Enter')
  }
  await takeAll()
  await next('Find anything')
  await expect(page.getByRole('dialog', { name: 'Begin something new' })).toBeVisible()
  // Escape leaves the tour at its second step. Taking them all again must go on with that step and
  // not with "Find anything".
  await page.keyboard.press('Escape')
  await takeAll()
  await next('Begin something new')
  await next('Ask when you are stuck')
  await next('Write down what may come')
  await next('See how far each deal is')
  await next('Choose what it will be')
  await next('Or bring what you have')
  await next('Go on where you were')
  await next('The brand on one sheet')
  await next('Everything else, by kind')
  await next('Kits and their history')
  await next('Find this again')
  await expect(page).toHaveURL(/\/home$/)
  const finished = async () =>
    (await client.from('user_onboarding').select('completed_tours')).data?.[0]?.completed_tours
  // The last tour may be saved after the page has already reached /home, so the table is asked
  // until it lists four.
  await expect.poll(finished).toHaveLength(4)

  await page.goto('/auth/logout')
  await expect(page.getByLabel('Email address')).toBeVisible()
})
