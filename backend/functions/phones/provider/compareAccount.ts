import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import type { Sql } from '~/backend/server/database/database'
import { accountAddress, askProvider, providerAccounts, type ServedBy } from './providerAccount'

type Held = {
  account: ServedBy
  sid: string
  phone_number: string
  voice_url?: string | null
  sms_url?: string | null
  friendly_name?: string | null
  capabilities?: object
}
type Page = { incoming_phone_numbers?: Omit<Held, 'account'>[]; next_page_uri?: string | null }

async function readAccount(account: ServedBy): Promise<Held[]> {
  const held: Held[] = []
  let next: string | null = accountAddress('IncomingPhoneNumbers.json?PageSize=1000', account)
  while (next) {
    // oxlint-disable-next-line no-await-in-loop -- each page says where the next one is
    const answer: Response | undefined = await askProvider(next)
    if (!answer?.ok) throw new FunctionProblem(502, 'The phone provider did not answer. Try again in a moment')
    // oxlint-disable-next-line no-await-in-loop
    const page: Page = await answer.json()
    held.push(...(page.incoming_phone_numbers ?? []).map((one) => ({ ...one, account })))
    next = page.next_page_uri ? new URL(page.next_page_uri, 'https://api.twilio.com').href : null
  }
  return held
}

/** All numbers that the accounts hold. Where one of them gives no answer nothing can be said. */
export const readAccounts = async (): Promise<Held[]> => (await Promise.all(providerAccounts().map(readAccount))).flat()

/** Whether its calls and texts come here. */
export const isLedTo = (callsAt: string, { voice_url, sms_url }: Pick<Held, 'voice_url' | 'sms_url'>): boolean =>
  voice_url === callsAt && (sms_url === undefined || sms_url === callsAt)

export type Comparison = {
  /** Workspaces have them, but no account does. */
  missingInAccount: string[]
  /** An account pays for them, and nobody has them. */
  unused: string[]
  /** Somebody has them, but their calls or texts do not come here. */
  elsewhere: string[]
}

/** What the database and the accounts say differently. */
export async function compareAccount(sql: Sql, held: Held[], callsAt: string): Promise<Comparison> {
  const rows = await sql.query<{ number: string; is_of_account: boolean; is_off: boolean }>(
    `select phone_number as number, provider is not distinct from 'twilio' as is_of_account, is_active is false as is_off from phone_numbers
     union select platform_inbound_number, true, false from platform_telecom_regions where platform_inbound_number is not null`,
  )
  const inAccount = new Set(held.map(({ phone_number }) => phone_number))
  const known = new Set(rows.map(({ number }) => number))
  const off = new Set(rows.flatMap(({ number, is_off }) => (is_off ? number : [])))
  return {
    missingInAccount: rows.flatMap(({ number, is_of_account }) =>
      is_of_account && !off.has(number) && !inAccount.has(number) ? number : [],
    ),
    unused: held.flatMap(({ phone_number }) => (known.has(phone_number) ? [] : phone_number)),
    elsewhere: held.flatMap((one) =>
      known.has(one.phone_number) && (!isLedTo(callsAt, one) || off.has(one.phone_number)) ? one.phone_number : [],
    ),
  }
}
