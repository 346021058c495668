import type { Page } from '@playwright/test'
import { sampleId } from '~/backend/server/samples/sample'
import { password } from './people'

/** Maya belongs to two workspaces, and a session begins where she was last: maybe in the other one, on another road. */
async function leadBack({ request }: Page, email: string) {
  const credentials = { email, password: process.env.SAMPLE_PASSWORD }
  const session = await request.post('/auth/v1/token?grant_type=password', { data: credentials })
  const headers = { authorization: `Bearer ${(await session.json()).access_token}` }
  await request.post('/functions/v1/omnar-sso-bootstrap', { headers, data: { tenant_id: sampleId('Halden Ceramics') } })
}

/** Signs a member of the sample workspace in, by first name, or somebody else by address. */
export async function signIn(page: Page, name = 'maya', path = '/home'): Promise<void> {
  const email = name.includes('@') ? name : `${name}@halden.example`
  const isNew = email.endsWith('@people.example')
  if (name === 'maya') await leadBack(page, 'maya@halden.example')
  await page.goto(`/auth/login?redirect=${encodeURIComponent(path)}`)
  await page.getByLabel('Email address').fill(email)
  await page.getByLabel('Password', { exact: true }).fill(isNew ? password : (process.env.SAMPLE_PASSWORD ?? ''))
  await page.getByRole('button', { name: 'Sign in', exact: true }).click()
  await page.waitForURL((url) => url.pathname + url.search === path)
  // A design is seen before it can be worked on.
  if (path.startsWith('/create/editor?design='))
    await page.getByRole('application').or(page.getByRole('heading')).first().waitFor()
}

export async function signOut(page: Page) {
  await page.getByRole('button', { name: /@halden\.example/ }).click()
  await page.getByRole('menuitem', { name: 'Sign out' }).click()
  await page.waitForURL((url) => url.pathname === '/auth/login')
}
