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

/** The provider calls only from numbers of the account: the platform's, or one that the workspace has bought. */
export const findOwnCaller = async (
  sql: Sql,
  { workspace_id, country_code }: { workspace_id: string; country_code: string | null },
): Promise<string | undefined> =>
  (
    await sql.query<{ number: string }>(
      `select number from (
         select platform_inbound_number as number from platform_telecom_regions where platform_inbound_number is not null and is_enabled
         union all select phone_number from phone_numbers where workspace_id = $1 and provider = 'twilio') held
       order by number like (select phone_prefix from platform_telecom_regions where country_code = $2 limit 1) || '%' desc nulls last limit 1`,
      [workspace_id, country_code],
    )
  )[0]?.number
