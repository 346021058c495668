/*
 * Carries queries, changes and country lookups to the Google Ads API through askNetwork, handing
 * over a valibot schema for each expected answer. search and mutate put the account id in the URL
 * and the manager id, if there is one, in a header. The Google modules for conversions, keywords,
 * recommendations and search ads build on these helpers.
 */
import * as v from 'valibot'
import type { Connection } from '~/backend/server/connections/connectionTo'
import { askNetwork, everyPlace, type AdAccess, type NetworkAccount } from './adNetwork'
import { countryName } from '~/packages/core/countries'

export const api = 'https://googleads.googleapis.com/v26'
export const title = 'Google Ads'
/** Google speaks of money in millionths. */
export const micros = 1_000_000

type Customer = Pick<NetworkAccount, 'account_id' | 'manager_id'>

/**
 * Google needs this header when an account is reached through its manager. Without a manager no
 * header object is made at all.
 */
export const headersFor = ({ manager_id }: Customer) => (manager_id ? { 'login-customer-id': manager_id } : undefined)

/** All rows that a question finds. */
export async function search<T extends v.GenericSchema>(
  connection: Connection,
  customer: Customer,
  query: string,
  row: T,
): Promise<v.InferOutput<T>[]> {
  // A page without matches may come with no results field, so the default keeps the push below
  // working.
  const answer = v.object({ results: v.optional(v.array(row), []), nextPageToken: v.optional(v.string()) })
  const rows: v.InferOutput<T>[] = []
  let pageToken: string | undefined
  // The first request has no token, and a missing or empty nextPageToken ends the loop. If one
  // page fails the whole search rejects, so callers never get part of the rows.
  do {
    // oxlint-disable-next-line no-await-in-loop -- each page names the next one
    const page = await askNetwork(
      { connection, title },
      `${api}/customers/${customer.account_id}/googleAds:search`,
      answer,
      { headers: headersFor(customer), body: { query, pageToken } },
    )
    rows.push(...page.results)
    pageToken = page.nextPageToken
  } while (pageToken)
  return rows
}

const named = v.object({ resourceName: v.string() })
const mutated = v.object({ mutateOperationResponses: v.array(v.record(v.string(), named)) })

/** Several changes that all happen or none. Answers the names of what they changed. */
export async function mutate({ connection, account }: AdAccess, mutateOperations: object[]): Promise<string[]> {
  const { mutateOperationResponses } = await askNetwork(
    { connection, title },
    `${api}/customers/${account.account_id}/googleAds:mutate`,
    mutated,
    { headers: headersFor(account), body: { mutateOperations } },
  )
  // Each response holds a single entry whose key depends on the kind of operation, so the value is
  // taken without knowing the key.
  return mutateOperationResponses.map((one) => Object.values(one)[0]?.resourceName ?? '')
}

/**
 * Cuts at both separators: "customers/5/campaigns/55" gives "55" and
 * "customers/5/adGroupAds/71~902" gives "902".
 */
export const lastPart = (name: string) => name.split(/[/~]/).at(-1) ?? ''

const suggested = v.object({
  geoTargetConstantSuggestions: v.optional(
    v.array(v.object({ geoTargetConstant: v.object({ resourceName: v.string() }) })),
    [],
  ),
})

/** Countries under Google's own names for them. */
export async function placesNamed({ connection }: AdAccess, codes: string[]): Promise<string[]> {
  const found = await Promise.all(
    codes.map((code) =>
      askNetwork({ connection, title }, `${api}/geoTargetConstants:suggest`, suggested, {
        body: { locale: 'en', locationNames: { names: [countryName(code)] } },
      }),
    ),
  )
  // Only the first suggestion for each country counts. A country without one adds nothing, so
  // three codes can yield two places; everyPlace gets both lists.
  const places = found.flatMap(
    ({ geoTargetConstantSuggestions: [first] }) => first?.geoTargetConstant.resourceName ?? [],
  )
  return everyPlace(places, codes, title)
}
