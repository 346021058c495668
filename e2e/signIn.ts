import type { Page } from '@playwright/test'

/** Signs a member of the sample workspace in, by first name. */
export async function signIn(page: Page, name = 'maya', path = '/home'): Promise<void> {
  await page.goto(`/auth/login?redirect=${encodeURIComponent(path)}`)
  await page.getByLabel('Email address').fill(`${name}@halden.example`)
  await page.getByLabel('Password', { exact: true }).fill(process.env.SAMPLE_PASSWORD ?? '')
  await page.getByRole('button', { name: 'Sign in', exact: true }).click()
  await page.waitForURL((url) => url.pathname + url.search === path)
}

export async function signOut(page: Page) {
  await page.getByRole('button', { name: /@halden\.example/ }).click()
  await page.getByRole('menuitem', { name: 'Sign out' }).click()
  await page.waitForURL((url) => url.pathname === '/auth/login')
}
