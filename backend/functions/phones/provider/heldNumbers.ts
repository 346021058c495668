import type { Sql } from '~/backend/server/database/database'
import { phoneCountry } from '~/packages/core/contactCards/phoneNumbers'
import { askForNumbers, kindNames, type NumberKind } from './numbersForSale'
import { accountAddress, providerAccounts, type ServedBy } from './providerAccount'

/** A number that an account of this copy holds already. */
export type OwnedNumber = { phoneNumber: string; friendlyName: string; twilioSid: string }

type Held = { sid: string; phone_number: string; friendly_name?: string | null; capabilities?: object }
type List = { incoming_phone_numbers: Held[] }

/** Notes by which account each number is served. There it stays, whoever has the number. */
export const keepAccounts = (sql: Sql, held: { phone_number: string; account: ServedBy }[]) =>
  sql.query(
    `insert into internal.number_accounts as n (phone_number, account)
     select distinct on (phone_number) phone_number, account from jsonb_to_recordset($1::jsonb) held (phone_number text, account text)
     on conflict (phone_number) do update set account = excluded.account where n.account is distinct from excluded.account`,
    [JSON.stringify(held)],
  )

/** By which account a number is served. */
export const accountOfNumber = async (sql: Sql, number: string): Promise<ServedBy> =>
  (
    await sql.query<{ account: ServedBy }>('select account from internal.number_accounts where phone_number = $1', [
      number,
    ])
  )[0]?.account ?? null

/** A number of a country as the account has it that holds it. */
export async function findHolder(country: string, number: string): Promise<(Held & { account: ServedBy }) | undefined> {
  const path = `IncomingPhoneNumbers.json?${new URLSearchParams({ PhoneNumber: number })}`
  const found = await Promise.all(
    providerAccounts(country).map(async (account) => {
      const { incoming_phone_numbers: held = [] } = await askForNumbers<List>(accountAddress(path, account))
      return held.filter(({ phone_number }) => phone_number === number).map((one) => ({ ...one, account }))
    }),
  )
  return found.flat()[0]
}

/** The numbers of a kind that the accounts hold in a country. */
export async function findHeldNumbers(country: string, kind: NumberKind): Promise<OwnedNumber[]> {
  const prefix = phoneCountry(country)?.prefix
  if (!prefix) return []
  const [path] = kindNames[kind]
  const lists = await Promise.all(
    providerAccounts(country).map((account) =>
      askForNumbers<List>(accountAddress(`IncomingPhoneNumbers/${path}.json?PageSize=1000`, account)),
    ),
  )
  return lists
    .flatMap(({ incoming_phone_numbers: held = [] }) => held)
    .filter(({ phone_number }) => phone_number.startsWith(prefix))
    .map(({ sid, phone_number, friendly_name }) => ({
      phoneNumber: phone_number,
      friendlyName: friendly_name ?? phone_number,
      twilioSid: sid,
    }))
}

/** The workspace that holds the numbers which wait for somebody. */
const pool = `(select (setting_value #>> '{}')::uuid from platform_settings where setting_key = 'number_pool')`

export async function isInPool(sql: Sql, number: string): Promise<boolean> {
  const waiting = await sql.query(`select id from phone_numbers where phone_number = $1 and workspace_id = ${pool}`, [
    number,
  ])
  return waiting.length > 0
}

/** Whoever gets a number that waits there takes it out. */
export async function takeFromPool(sql: Sql, number: string): Promise<void> {
  for (const table of ['user_phone_numbers', 'phone_numbers'])
    // oxlint-disable-next-line no-await-in-loop -- the second holds what follows from the first
    await sql.query(`delete from ${table} where phone_number = $1 and workspace_id = ${pool}`, [number])
}

/** Which of these numbers somebody has: a workspace, or the platform for its own texts. Those in the pool are free. */
export async function numbersInUse(sql: Sql, numbers: string[]): Promise<Set<string>> {
  const rows = await sql.query<{ number: string }>(
    `select phone_number as number from phone_numbers where phone_number = any ($1) and verification_status is distinct from 'pending'
       and workspace_id is distinct from ${pool}
     union select platform_inbound_number from platform_telecom_regions where platform_inbound_number = any ($1)
     union select number from workspace_platform_numbers cross join lateral (
       values (platform_inbound_number), (default_sender_number)) of_platform (number) where number = any ($1)`,
    [numbers],
  )
  return new Set(rows.map(({ number }) => number))
}

/** The provider calls only from numbers that an account holds: the platform's, or one that the workspace has bought. A call goes on in its own. */
export const findOwnCaller = async (
  sql: Sql,
  { workspace_id, country_code }: { workspace_id: string; country_code: string | null },
  within?: { account: ServedBy },
): Promise<{ number: string; account: ServedBy } | undefined> =>
  (
    await sql.query<{ number: string; account: ServedBy }>(
      `select number, account from (
         select platform_inbound_number as number from platform_telecom_regions where platform_inbound_number is not null and is_enabled
         union all select phone_number from phone_numbers where workspace_id = $1 and provider = 'twilio') held
       left join internal.number_accounts a on a.phone_number = number
       where $3 or account is not distinct from $4
       order by number like (select phone_prefix from platform_telecom_regions where country_code = $2 limit 1) || '%' desc nulls last limit 1`,
      [workspace_id, country_code, !within, within?.account ?? null],
    )
  )[0]

/** The number that somebody sees who is called: the workspace's own, or one that the account holds in place of one elsewhere. */
export async function findCaller(
  sql: Sql,
  { workspace_id, from_number }: { workspace_id: string; from_number: string },
  within?: { account: ServedBy },
): Promise<{ number: string; account: ServedBy } | undefined> {
  const [elsewhere] = await sql.query<{ country_code: string | null }>(
    `select country_code from phone_numbers where workspace_id = $1 and phone_number = $2 and provider = 'external'`,
    [workspace_id, from_number],
  )
  if (elsewhere) return findOwnCaller(sql, { workspace_id, ...elsewhere }, within)
  return { number: from_number, account: await accountOfNumber(sql, from_number) }
}
