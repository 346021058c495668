/*
 * Merges authenticator apps and security keys, which are stored in different places, into one list
 * of a common shape, and removes a factor by its id.
 */
import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

/** An authenticator app or a security key. */
export type SecurityFactor = {
  id: string
  type: 'totp' | 'webauthn'
  /** As the person called it. */
  friendlyName: string | null
  status: 'verified' | 'unverified'
  createdAt: string
}

async function listSecurityFactors(): Promise<SecurityFactor[]> {
  // Both are asked at once, and if either fails the whole list fails, so nobody sees half of their
  // factors as if it were all.
  const [factors, keys] = await Promise.all([
    backendClient.auth.mfa.listFactors(),
    backendClient
      .from('webauthn_credentials')
      .select('id, device_name, created_at, last_used_at')
      .order('created_at', { ascending: false })
      .throwOnError(),
  ])
  // listFactors hands back its error, while the query beside it throws by itself.
  if (factors.error) throw factors.error
  const authenticators = factors.data.all.filter((factor) => factor.factor_type === 'totp')
  // Apps come first, then keys with the newest on top. Keys carry no status of their own and are
  // given "verified".
  return [
    ...authenticators.map(({ id, friendly_name, status, created_at }) => ({
      id,
      type: 'totp' as const,
      friendlyName: friendly_name || null,
      status,
      createdAt: created_at,
    })),
    ...keys.data.map(({ id, device_name, created_at }) => ({
      id,
      type: 'webauthn' as const,
      friendlyName: device_name,
      status: 'verified' as const,
      createdAt: created_at,
    })),
  ]
}

export const securityFactorsQuery = (userId: string) =>
  queryOptions({ queryKey: ['security-factors', userId], queryFn: listSecurityFactors })

export async function removeFactor(factorId: string): Promise<void> {
  const { error } = await backendClient.auth.mfa.unenroll({ factorId })
  if (error) throw error
  // The page knows from the session whether signing in asks for more than a password.
  await backendClient.auth.refreshSession()
}
