import { expect, test, type Page } from '@playwright/test'
import { Secret, TOTP } from 'otpauth'
import { newOwner, password } from './people'
import { signIn } from './signIn'

const changed = 'Glaze & fire 7'

async function typePasswords(page: Page, current: string) {
  await page.getByLabel('Current password').fill(current)
  await page.getByLabel('New password', { exact: true }).fill(changed)
  await page.getByLabel('Repeat the new password').fill(changed)
  await page.getByRole('button', { name: 'Change password' }).click()
}

test('devices are signed out, and an authenticator is asked before the password changes', async ({
  page,
  browser,
  request,
}) => {
  const { email } = await newOwner(request, 'Kiln watch')
  const elsewhere = await (await browser.newContext()).newPage()
  await signIn(elsewhere, email, '/settings/offline')
  await signIn(page, email, '/settings/security')
  await page.getByRole('button', { name: /^Sign out Chrome/ }).click()
  await expect(page.getByText('Signed out on that device')).toBeVisible()
  await expect(elsewhere.getByLabel('Email address')).toBeVisible()
  await signIn(elsewhere, email)
  await page.reload()
  await page.getByRole('button', { name: 'Sign out everywhere else' }).click()
  await expect(page.getByText('You are now signed in only here')).toBeVisible()
  await expect(elsewhere.getByLabel('Email address')).toBeVisible()

  await page.getByRole('button', { name: 'Add authenticator app' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('button', { name: 'Continue' }).click()
  await dialog.getByRole('button', { name: 'Close' }).click()
  await expect(page.getByText('Not finished')).toBeHidden()

  await page.getByRole('button', { name: 'Add authenticator app' }).click()
  await dialog.getByRole('button', { name: 'Continue' }).click()
  const device = new TOTP({ secret: Secret.fromBase32(await dialog.locator('code').innerText()) })
  await dialog.getByLabel('The six digits that the app shows').fill(device.generate())
  await expect(page.getByText('Signing in now asks for a code')).toBeVisible()

  await typePasswords(page, 'glaze and rain')
  await expect(page.getByText('Current password is incorrect')).toBeVisible()
  await expect(page.getByLabel('New password', { exact: true })).toHaveValue(changed)
  await typePasswords(page, password)
  await expect(page.getByRole('dialog', { name: 'Enter your code' })).toBeVisible()
  await page.keyboard.press('Escape')
  await page.reload()
  await expect(page.getByRole('heading', { name: 'Security' })).toBeVisible()
  await typePasswords(page, password)
  await page.getByLabel('Code from your authenticator app').fill(device.generate({ timestamp: Date.now() + 30_000 }))
  await expect(page.getByText('Password changed')).toBeVisible()

  await elsewhere.getByLabel('Email address').fill(email)
  await elsewhere.getByLabel('Password', { exact: true }).fill(changed)
  await elsewhere.getByRole('button', { name: 'Sign in', exact: true }).click()
  await expect(elsewhere.getByRole('heading', { name: 'Enter your code' })).toBeVisible()
})

test('a security key opens the account that it was added to', async ({ browser, request }) => {
  const { email } = await newOwner(request, 'Key cabinet')
  // Browsers tie keys to a name, never to numbers.
  const baseURL = process.env.TEST_BACKEND?.replace('127.0.0.1', 'localhost')
  const page = await (await browser.newContext({ baseURL })).newPage()
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('WebAuthn.enable')
  await devtools.send('WebAuthn.addVirtualAuthenticator', {
    options: { protocol: 'ctap2', transport: 'usb', automaticPresenceSimulation: true },
  })
  await signIn(page, email, '/settings/security')
  await page.getByRole('button', { name: 'Add security key' }).click()
  await page.getByRole('dialog').getByLabel('Name').fill('Key ring')
  await page.getByRole('dialog').getByRole('button', { name: 'Continue' }).click()
  await expect(page.getByText('Key ring')).toBeVisible()

  await page.getByRole('button', { name: new RegExp(email) }).click()
  await page.getByRole('menuitem', { name: 'Sign out' }).click()
  await page.getByRole('textbox', { name: 'Email address', exact: true }).fill(email)
  await page.getByLabel('Password', { exact: true }).fill(password)
  await page.getByRole('button', { name: 'Sign in', exact: true }).click()
  await page.getByRole('button', { name: 'Use your security key' }).click()
  await expect(page.getByRole('heading', { name: 'Use your security key' })).toBeHidden()

  await page.goto('/settings/security')
  await page.getByRole('button', { name: 'Remove Key ring' }).click()
  await page.getByRole('button', { name: 'Use your security key' }).click()
  await expect(page.getByRole('button', { name: 'Remove Key ring' })).toBeHidden()
})
