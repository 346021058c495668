import type { Sql } from '~/backend/server/database/database'
import { phoneCountry } from '~/packages/core/contactCards/phoneNumbers'
import { askForNumbers, kindNames, type NumberKind } from './numbersForSale'
import { accountAddress } from './providerAccount'

/** A number that the account of this copy holds already. */
export type OwnedNumber = { phoneNumber: string; friendlyName: string; twilioSid: string }

type Held = { sid: string; phone_number: string; friendly_name?: string | null }

/** The numbers of a kind that the account holds in a country. */
export async function findHeldNumbers(country: string, kind: NumberKind): Promise<OwnedNumber[]> {
  const prefix = phoneCountry(country)?.prefix
  if (!prefix) return []
  const [path] = kindNames[kind]
  const { incoming_phone_numbers: held = [] } = await askForNumbers<{ incoming_phone_numbers: Held[] }>(
    accountAddress(`IncomingPhoneNumbers/${path}.json?PageSize=1000`),
  )
  return held
    .filter(({ phone_number }) => phone_number.startsWith(prefix))
    .map(({ sid, phone_number, friendly_name }) => ({
      phoneNumber: phone_number,
      friendlyName: friendly_name ?? phone_number,
      twilioSid: sid,
    }))
}

/** Which of these numbers somebody has: a workspace, or the platform for its own texts. */
export async function numbersInUse(sql: Sql, numbers: string[]): Promise<Set<string>> {
  const rows = await sql.query<{ number: string }>(
    `select phone_number as number from phone_numbers where phone_number = any ($1) and verification_status is distinct from 'pending'
     union select platform_inbound_number from platform_telecom_regions where platform_inbound_number = any ($1)
     union select number from workspace_platform_numbers cross join lateral (
       values (platform_inbound_number), (default_sender_number)) of_platform (number) where number = any ($1)`,
    [numbers],
  )
  return new Set(rows.map(({ number }) => number))
}
