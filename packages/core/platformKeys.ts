/** What passes for the wallets of phones are signed with. Those of the one maker begin with its name. */
export const appleWalletKeys = [
  'APPLE_TEAM_ID',
  'APPLE_PASS_TYPE_ID',
  'APPLE_PASS_CERTIFICATE',
  'APPLE_PASS_KEY',
  'APPLE_PASS_KEY_PASSWORD',
  'APPLE_WWDR_CERTIFICATE',
] as const
export const googleWalletKeys = ['GOOGLE_WALLET_ISSUER_ID', 'GOOGLE_WALLET_SERVICE_ACCOUNT'] as const
export const walletKeys = [...appleWalletKeys, ...googleWalletKeys]
export type WalletKey = (typeof walletKeys)[number]

export type CredentialStatus = 'valid' | 'invalid' | 'unreached' | 'missing' | 'no_healthcheck'
type Credential = { has_value: boolean; has_env: boolean; check_status: string | null }

/** What matters most about a key. */
export function credentialStatusOf({ has_value, has_env, check_status }: Credential): CredentialStatus {
  if (!has_value && !has_env) return 'missing'
  return check_status === 'valid' || check_status === 'invalid' || check_status === 'unreached'
    ? check_status
    : 'no_healthcheck'
}

type UsedCredential = Credential & { health_check_kind: string; calls_30d: number; changed_at: string | null }

/** Whether nothing has needed a key for a month. One that was set since had no time for it. */
export const isUnusedKey = ({ health_check_kind, calls_30d, changed_at, ...key }: UsedCredential): boolean =>
  health_check_kind !== 'none' &&
  credentialStatusOf(key) !== 'missing' &&
  calls_30d === 0 &&
  (changed_at === null || Date.now() - Date.parse(changed_at) > 30 * 86_400_000)

/** Under this name a switch says whether a printer takes orders by itself. */
export const printReadinessKey = (provider: string): string =>
  `PRINT_READY_${provider.toUpperCase().replace(/\W+/g, '_')}`
