/*
 * Reads the regions from environment settings, keeps them in the database, and handles the calls
 * between them. regionsOf builds the list that keepRegions stores and returns, and askRegion takes
 * one entry of it to post a request with that region's key. On the receiving side isRegion
 * compares the same header with REGION_KEY.
 */
import { createHash, timingSafeEqual } from 'node:crypto'
import type { Backend } from '~/backend/server/backend'

export type Region = { code: string; name: string; address: string; isOwn: boolean; key: string }

/**
 * Codes are parted by commas or white space, and one with capitals or other signs is dropped
 * silently: "eu-west, US" leaves only eu-west.
 */
const codes = () => (process.env.REGIONS ?? '').split(/[\s,]+/).filter((code) => /^[a-z0-9-]{1,20}$/.test(code))
/**
 * For eu-west and KEY this reads REGION_EU_WEST_KEY. An unset one gives an empty string.
 */
const settingOf = (code: string, name: string) =>
  process.env[`REGION_${code.toUpperCase().replaceAll('-', '_')}_${name}`] ?? ''
const ownCode = () => process.env.REGION || 'home'

/** This copy first, then the others that the settings name. One installation is one region. */
export const regionsOf = ({ address }: Pick<Backend, 'address'>): Region[] => [
  { code: ownCode(), name: settingOf(ownCode(), 'NAME') || 'This region', address, isOwn: true, key: '' },
  ...codes()
    .filter((code) => code !== ownCode())
    .map((code) => ({
      code,
      name: settingOf(code, 'NAME') || code.toUpperCase(),
      address: settingOf(code, 'ADDRESS').replace(/\/$/, ''),
      isOwn: false,
      key: settingOf(code, 'KEY'),
    })),
]

/**
 * timingSafeEqual throws on inputs of unequal length. Digests are 32 bytes each, whatever was
 * sent.
 */
const digest = (text: string) => createHash('sha256').update(text).digest()

/** Whether another region asks, which proves it by our key. */
export function isRegion(request: Request): boolean {
  const own = process.env.REGION_KEY
  const sent = request.headers.get('x-region-key')
  // Without a key of our own, no request counts as a region's.
  return Boolean(own && sent) && timingSafeEqual(digest(own!), digest(sent!))
}

/** What the same function answers in another region. It throws in words for operators. */
export async function askRegion<Answer>({ code, address, key }: Region, name: string, body: object): Promise<Answer> {
  if (!address || !key)
    throw new Error(`Not connected: set REGION_${code.toUpperCase().replaceAll('-', '_')}_ADDRESS and _KEY`)
  const answer = await fetch(`${address}/functions/v1/${name}`, {
    method: 'POST',
    headers: { 'content-type': 'application/json', 'x-region-key': key },
    body: JSON.stringify(body),
    signal: AbortSignal.timeout(60_000),
    redirect: 'error',
  }).catch(() => undefined)
  // Network errors, redirects and the timeout of 60 seconds all end here.
  if (!answer) throw new Error(`${name} did not respond`)
  // A body that isn't JSON becomes an empty object, so a failed answer can still be reported by
  // its status.
  const said: Answer & { error?: string; message?: string } = await answer.json().catch(() => ({}))
  if (!answer.ok) throw new Error(said.error ?? said.message ?? `${name} answered ${answer.status}`)
  return said
}

/** Keeps what the settings say of the regions, so that the console can show them. */
export async function keepRegions({ database, address }: Pick<Backend, 'database' | 'address'>): Promise<Region[]> {
  const regions = regionsOf({ address })
  // The key is left out and thus never reaches the table, and the address loses its scheme.
  const rows = regions.map(({ code, name, address: at, isOwn }) => ({
    code,
    name,
    at: at.replace(/^\w+:\/\//, ''),
    isOwn,
  }))
  await database.query(
    `insert into platform_regions (code, display_name, project_ref, is_own)
     select code, name, at, "isOwn" from jsonb_to_recordset($1::jsonb) r (code text, name text, at text, "isOwn" boolean)
     on conflict (code) do update set display_name = excluded.display_name, project_ref = excluded.project_ref, is_own = excluded.is_own`,
    [JSON.stringify(rows)],
  )
  // Our own code is in the list at all times, so the deletions below never run against an empty
  // one.
  const known = [regions.map(({ code }) => code)]
  await database.query('delete from platform_regions where code <> all ($1::text[])', known)
  await database.query('delete from edge_function_regions where region <> all ($1::text[])', known)
  return regions
}
