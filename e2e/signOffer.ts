import { expect, type Page } from '@playwright/test'
import { mailedLink } from './outbox'

/** Confirms the customer's address by the mail that brings an offer, and opens it there. */
export async function openOffer(phone: Page, address: string, subject: string): Promise<void> {
  await phone.goto(await mailedLink(phone.request, address, subject))
  await phone.getByRole('button', { name: 'Confirm address' }).click()
  await expect(phone.getByText(/^We wrote to .•••@nordhem\.example/)).toBeVisible()
  await phone.goto(await mailedLink(phone.request, address, subject))
  await expect(phone.getByText(`${address} is confirmed`)).toBeVisible()
}

/** Accepts an opened offer with a signature, drawn by hand. */
export async function signOffer(phone: Page, name: string): Promise<void> {
  await phone.getByRole('button', { name: 'Accept' }).click()
  await phone.getByLabel('Your name').fill(name)
  const pad = phone.getByLabel('Sign here')
  await pad.hover({ position: { x: 40, y: 40 } })
  await phone.mouse.down()
  await pad.hover({ position: { x: 200, y: 70 } })
  await phone.mouse.up()
  await phone.getByRole('button', { name: 'Accept and sign' }).click()
  await expect(phone.getByText(`Accepted by ${name}`)).toBeVisible()
}
