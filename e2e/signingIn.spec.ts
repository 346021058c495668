import { expect, test, type BrowserContext, type Page } from '@playwright/test'
import { mailedLink, sentTo } from './outbox'
import { newPersonWithAuthenticator, password } from './people'

const newAddress = () => `${crypto.randomUUID()}@people.example`

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

/** Signs up by the page, and confirms the address by the mail. */
async function newAccount(page: Page, email: string) {
  await page.goto('/auth/signup')
  await page.getByLabel('Your name').fill('Åse Lund')
  await page.getByLabel('Email address').fill(email)
  await page.getByLabel('Password', { exact: true }).fill(password)
  await button(page, 'Create account').click()
  await expect(page.getByRole('heading', { name: 'Check your email' })).toBeVisible()
}

async function openLink(context: BrowserContext, href: string) {
  const tab = await context.newPage()
  await tab.goto(href)
  return tab
}

test('a wrong password and a lost connection leave what was typed', async ({ page, context }) => {
  await page.goto('/auth/login')
  await page.getByLabel('Email address').fill('nobody@halden.example')
  const field = page.getByLabel('Password', { exact: true })
  await field.fill('not this one')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('alert')).toContainText('Invalid credentials')
  await expect(field).toBeFocused()
  await expect(page.getByLabel('Email address')).toHaveValue('nobody@halden.example')

  await page.getByLabel('Email address').fill('maya@halden.example')
  await field.fill(process.env.SAMPLE_PASSWORD ?? '')
  await context.setOffline(true)
  await page.keyboard.press('Enter')
  await expect(page.getByRole('alert')).toContainText('You are offline')
  await context.setOffline(false)
  await button(page, 'Sign in').click()
  await expect(page).toHaveURL('/home')
})

test('a mailed link signs in once, and gives way to a fresh one', async ({ page, context, request }) => {
  const email = 'tomas@halden.example'
  await page.goto('/auth/login?redirect=/settings/offline')
  await page.getByLabel('Email address').fill(email)
  await page.getByRole('link', { name: 'Email me a sign-in link' }).click()
  await expect(page.getByLabel('Email address')).toHaveValue(email)
  await button(page, 'Email me a link').click()
  await expect(page.getByText(`We sent a link to ${email}`)).toBeVisible()

  const href = await mailedLink(request, email)
  const tab = await openLink(context, href)
  await button(tab, 'Sign in').click()
  await expect(tab).toHaveURL('/settings/offline')

  await tab.goto(href)
  await button(tab, 'Sign in').click()
  await expect(tab.getByText('This link has been used already')).toBeVisible()
  await button(tab, 'Send me a new link').click()
  await expect(tab.getByText('A new link is on its way')).toBeVisible()
  await tab.goto(await mailedLink(request, email))
  await button(tab, 'Sign in').click()
  await expect(tab).toHaveURL('/settings/offline')
})

test('a mailed link leads whoever runs the platform to the console', async ({ page, request }) => {
  const email = 'operator@zorvex.example'
  await page.goto('/auth/sign-in-link')
  await page.getByLabel('Email address').fill(email)
  await button(page, 'Email me a link').click()
  await expect(page.getByText(`We sent a link to ${email}`)).toBeVisible()
  await page.goto(await mailedLink(request, email))
  await button(page, 'Sign in').click()
  await expect(page).toHaveURL(/\/super-admin/)

  await page.goto('/auth/onboarding')
  await expect(page).toHaveURL(/\/super-admin/)
  await button(page, 'Start a workspace').click()
  await expect(page.getByLabel('Workspace name')).toBeVisible()
})

test('a new account goes on by itself once its address is confirmed in another tab', async ({
  page,
  context,
  request,
}) => {
  const email = newAddress()
  await newAccount(page, email)
  const tab = await openLink(context, await mailedLink(request, email))
  await expect(tab).toHaveURL('/auth/onboarding')
  await expect(page).toHaveURL('/auth/onboarding')
})

test('an address confirmed on the phone asks for a password there, and the first page to sign in', async ({
  page,
  browser,
  request,
}) => {
  const email = newAddress()
  await newAccount(page, email)
  const phone = await browser.newContext({ viewport: { width: 390, height: 844 } })
  const link = await openLink(phone, await mailedLink(request, email))
  await expect(link.getByRole('heading', { name: 'Choose your password' })).toBeVisible()
  await link.getByLabel('New password', { exact: true }).fill('chosen on the phone')
  await link.getByLabel('Repeat the password').fill('chosen on the phone')
  await button(link, 'Save and continue').click()
  await expect(link).toHaveURL('/auth/onboarding')
  await expect(page.getByText('It was confirmed on another device')).toBeVisible()
  await button(page, 'Sign in').click()
  await expect(page.getByLabel('Email address')).toHaveValue(email)
  await page.getByLabel('Password', { exact: true }).fill('chosen on the phone')
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL('/auth/onboarding')
  await phone.close()
})

test('a forgotten password is replaced by a mailed link, which is then refused', async ({ page, context, request }) => {
  const email = newAddress()
  await newAccount(page, email)
  await (await openLink(context, await mailedLink(request, email))).close()
  await context.clearCookies()
  await page.evaluate(() => localStorage.clear())

  await page.goto('/auth/login')
  await page.getByRole('link', { name: 'Forgot password?' }).click()
  await expect(page.getByRole('heading', { name: 'Choose a new password' })).toBeVisible()
  await page.getByLabel('Email address').fill(email)
  await button(page, 'Email me a link').click()
  await expect(page.getByText(`If ${email} has an account`)).toBeVisible()
  const href = await mailedLink(request, email)

  await page.goto(href)
  await page.getByLabel('New password').fill('short')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('alert')).toContainText('at least 8 characters')
  await page.getByLabel('New password').fill('Fresh from the kiln 7')
  await expect(page.getByText('Very strong')).toBeVisible()
  await page.getByLabel('Repeat the password').fill('Fresh from the kiln 7')
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL('/auth/onboarding')

  await page.goto(href)
  await expect(page.getByText('It has already been used')).toBeVisible()
  expect((await sentTo(request, email))[0]?.subject).toBe('Choose a new password')
})

test('whoever has an authenticator is asked for its code in every tab', async ({ page, context, request }) => {
  const { email, code } = await newPersonWithAuthenticator(request)
  await page.goto('/auth/login')
  await page.getByLabel('Email address').fill(email)
  await page.getByLabel('Password', { exact: true }).fill(password)
  await page.keyboard.press('Enter')
  const cells = page.getByLabel('Code from your authenticator app')
  await expect(cells).toBeFocused()

  const tab = await context.newPage()
  await tab.goto('/home')
  await expect(tab.getByLabel('Code from your authenticator app')).toBeVisible()
  await expect(tab.getByRole('navigation')).toHaveCount(0)

  await page.keyboard.type(code === '000000' ? '111111' : '000000')
  await expect(page.getByRole('alert')).toContainText('Invalid code')
  await page.keyboard.type(code)
  await expect(page).toHaveURL('/auth/onboarding')
  await expect(tab.getByRole('heading', { name: 'Enter your code' })).toHaveCount(0)
})
