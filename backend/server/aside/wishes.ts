import type { Place } from '~/backend/server/backend'
import type { Caller } from '~/backend/server/database/database'
import type { KindOfJob } from '~/backend/server/jobs/job'
import type { TakenJob } from '~/backend/server/jobs/performJob'
import type { UnitTask } from '~/backend/server/meetings/forwardingUnit'
import type { Message } from '~/backend/server/realtime/frames'

export type Beginning = { how: 'transaction' | 'read' | 'once'; caller: Caller; call: number }

/** What a helper asks of the server. `work` numbers a transaction, which begins with its first query. */
export type HelperWish =
  | { query: string; values: (string | null)[]; isKept?: boolean; call: number; work?: number; begin?: Beginning }
  | { end: 'commit' | 'rollback'; work: number }
  | { listen: string }
  | { unit: UnitTask }
  | { send: string; message: Message }
  | { present: string }
  /** The next piece of a long request. */
  | { body: number }
  | { content: string; call: number }

export type AskedVisit = {
  address: string
  method: string
  headers: [string, string][]
  /** `later`: in pieces, as the helper wants them. */
  body: Uint8Array | 'later' | null
  from: string
  place?: Place
}

export type AnsweredVisit = {
  status: number
  headers: [string, string][]
  body: string | Uint8Array<ArrayBuffer> | null
  /** The body comes in pieces, as somebody reads them. */
  isLong?: boolean
}

export type KindsOfJobs = [name: string, kind: KindOfJob][]

/** What a helper begins with. */
export type Opening = {
  folder: string
  dataFolder: string
  isShared: boolean
  secrets: { signingKey: string; samplePassword: string }
  address: string
  trustsNetwork: boolean
  /** Without them the helper does jobs itself, and answers which. */
  jobs?: KindsOfJobs
}

/** What the server asks of a helper. */
export type ServerWish =
  | { open: Opening }
  | { visit: AskedVisit }
  | { job: TakenJob }
  /** The next piece of a long answer. */
  | { piece: number }
  /** Nobody waits for the answer any longer. */
  | { leave: number }
  | { channel: string; payload: string }
  /** To see whether it still hears. */
  | { greet: true }
