import { backendClient } from '~/packages/db/backendClient'

/** Gives the account a password, and notes that it has one. */
export async function savePassword(password: string, about: { full_name?: string } = {}): Promise<void> {
  const { error } = await backendClient.auth.updateUser({ password, data: { ...about, has_password: true } })
  if (error) throw error
}
