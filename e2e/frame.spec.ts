import { expect, test } from '@playwright/test'
import { signIn, signOut } from './signIn'

test('a member finds the team, makes room for it, and signs out', async ({ page }) => {
  await signIn(page)
  await page.getByRole('button', { name: 'Search' }).click()
  await page.getByRole('combobox').fill('team')
  await page.keyboard.press('Enter')
  await expect(page.getByRole('heading', { name: 'Team', exact: true })).toBeVisible()
  await expect(page.getByRole('link', { name: /^Aiko Maeda/ })).toBeVisible()
  await expect(page.getByRole('link', { name: /^Team/ })).toHaveAttribute('aria-current', 'page')

  await page.keyboard.press('Control+k')
  await page.getByRole('combobox').fill('invite')
  await expect(page.getByRole('option', { name: 'Invite people' })).toBeVisible()
  await page.keyboard.press('Enter')
  const invitation = page.getByRole('dialog', { name: 'Invite people' })
  await expect(invitation).toBeVisible()
  await invitation.getByRole('button', { name: 'Cancel' }).click()
  await expect(invitation).toBeHidden()

  await page.keyboard.press('[')
  await expect(page.getByRole('link', { name: /^Team/ })).toBeHidden()
  await page.reload()
  await expect(page.getByRole('button', { name: 'Show panel' })).toBeVisible()
  await page.getByRole('link', { name: 'Home' }).click()
  await page.getByRole('button', { name: 'Show panel' }).click()
  await expect(page.getByRole('link', { name: 'Today', exact: true })).toBeVisible()

  await signOut(page)
  await expect(page).toHaveURL(/auth\/login/)
})

test('on a phone the same places are reached through the tab bar', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 844 })
  await signIn(page)
  await page.getByRole('button', { name: 'More' }).click()
  const more = page.getByRole('dialog', { name: 'More' })
  await more.getByText('Settings', { exact: true }).click()
  await expect(more).toBeHidden()
  await page.getByRole('link', { name: /^Team/ }).click()
  await expect(page.getByRole('link', { name: /^Aiko Maeda/ })).toBeVisible()
  await page.getByRole('link', { name: 'Back' }).click()
  await expect(page.getByRole('link', { name: 'Profile' })).toBeVisible()
})

test('an apprentice is not offered the administration, and is led home from its address', async ({ page }) => {
  await signIn(page, 'ida')
  await page.getByRole('link', { name: 'Settings' }).click()
  await expect(page.getByRole('link', { name: 'Offline & sync' })).toBeVisible()
  await expect(page.getByRole('link', { name: /^Team/ })).toBeHidden()
  await page.goto('/settings/team')
  await expect(page.getByText('You do not have access to Team')).toBeVisible()
  await expect(page).toHaveURL('/home')
  await page.goto('/ops/payroll')
  await expect(page.getByText('You do not have access to Payroll')).toBeVisible()
  await expect(page).toHaveURL('/home')
})
