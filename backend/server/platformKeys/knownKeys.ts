import { settings } from '~/packages/core/settings/settings'

const addressEnd = /_(ADDRESS|URL)$/

/** The settings that operators also see in the console. */
export const knownKeys = settings
  .filter(({ from }) => from === undefined)
  .map(({ name, subject, check, isFixed }) => ({
    name,
    category: subject,
    check,
    /** Says where something is, and is no secret. */
    isAddress: addressEnd.test(name) && name !== 'SMTP_URL',
    isFixed,
  }))

const known = new Map(knownKeys.map((key) => [key.name, key]))
/** What opens the database, seals keys, leads requests elsewhere or lets regions in is set where the server starts, and there alone. */
const ownEnd =
  /^(?!CONNECTIONS_|DATABASE_|OUTSIDE_|PUBLIC_|PROXY_|REGION_|VITE_|NODE_|NPM_|OWN_)[A-Z][A-Z0-9]*(_[A-Z0-9]+)*_(KEY|SECRET|TOKEN|CLIENT_ID)$/

/** Whether a setting says where a service is: the key of that service goes there. */
export const isServiceAddress = (name: string): boolean => known.get(name)?.isAddress === true

/** What is no secret may be read while it is typed: addresses, models, the sender of mail. */
export const isPlainKey = (name: string): boolean =>
  isServiceAddress(name) || /_(MODEL|FROM|SHOP|ACCOUNT|APP|CLIENT_ID)$/.test(name)

/** Whether a stored value may take the place of a setting. */
export function mayBeStored(name: string): boolean {
  const key = known.get(name)
  return key ? !key.isFixed : ownEnd.test(name) || /^TWILIO_(ACCOUNT|TOKEN|KEY|KEY_SECRET|APP)_[A-Z]{2}$/.test(name)
}
