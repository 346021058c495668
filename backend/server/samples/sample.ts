import { createHash } from 'node:crypto'
import type { Sql } from '~/backend/server/database/database'
import type { Database } from '~/packages/db/database.types'

type Tables = Database['public']['Tables']

export type SampleAccount = { id: string; email: string; encrypted_password: string; [column: string]: unknown }

/** Rows by table. The order does not matter: links are checked at the end. */
export type SampleRows = { [Table in keyof Tables]?: Partial<Tables[Table]['Insert']>[] } & {
  'auth.users'?: SampleAccount[]
}

/** What a sample file may ask for: times count from the day of the first start. */
export type SampleStart = {
  /** A calendar day, as `2026-05-14`. */
  day: (offset: number) => string
  /** An instant on such a day, by the clock in Oslo. */
  at: (offset: number, clock: string) => string
  /** Of the password with which every sample account signs in. */
  passwordHash: string
}

/** A file that is stored from the first start on. */
export type SampleFile = {
  bucket: string
  name: string
  type: string
  content: string | Uint8Array<ArrayBuffer>
  by: string
}

export type Sample = {
  rows?: (start: SampleStart) => SampleRows
  files?: (start: SampleStart) => SampleFile[]
  /** What has to go through the real procedures, after the rows of all samples stand. */
  afterwards?: (sql: Sql, start: SampleStart) => Promise<void>
  /** What adds up what all samples have done afterwards. */
  atLast?: (sql: Sql, start: SampleStart) => Promise<void>
}

export const sample = (content: Sample): Sample => content

/** The id of a sample record, made from its name, so that other samples can link to it. */
export function sampleId(name: string): string {
  const hash = createHash('sha256').update(name).digest('hex')
  return `${hash.slice(0, 8)}-${hash.slice(8, 12)}-4${hash.slice(13, 16)}-a${hash.slice(17, 20)}-${hash.slice(20, 32)}`
}

export const halden = sampleId('Halden Ceramics')
