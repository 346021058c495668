import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import type { IntegrationCategory } from '~/packages/core/connections/categories'

/** Whose account or key it is: one person's, who alone uses it, or the workspace's. */
export type Owner = 'person' | 'workspace'

/** The account behind a connection, as the service names it. */
export type Account = { id: string; name?: string; email?: string }

/** Under which names the service tells of an account; the first of `email` that is there counts. */
export type AccountFields = { id: string; name?: string; email?: string[] }

/** A request that a service documents. */
export type Ask = { url: string; method?: string; headers?: Record<string, string>; body?: string }

/** Access that people agree to at the service. */
export type Consent = {
  /** `GOOGLE` reads GOOGLE_CLIENT_ID and GOOGLE_CLIENT_SECRET, unless the service has settings under its own name. */
  settings: string
  /** Further settings without which it does not work. */
  needs?: string[]
  authorizeUrl: string
  tokenUrl: string
  /** There it wants to know who asks from the head of the request, and the rest as JSON. */
  takesJson?: boolean
  /** What it calls the usual fields `client_id`, `client_secret` and `code`. It then takes all of them as JSON. */
  ownWords?: Record<string, string>
  /** The least that does the work. */
  scopes: string[]
  /** What else the service wants to read in the address where people agree. */
  parameters?: Record<string, string>
  /** Tells who agreed. */
  account: (accessToken: string) => Ask
  accountFields: AccountFields
  /** Takes the access back. Without it only the person can do that, at `withdrawPlace`. */
  withdraw?: (tokens: { access: string; refresh?: string }) => Ask
  withdrawPlace: string
  /** After so many days without use the service ends the access. */
  lapsesAfterDays?: number
  /** What somebody reads who comes back with a forged or old answer, where it is not the usual sentence. */
  forged?: string
}

/** Access by a key that an administrator copies from the service. */
export type KeyAccess = {
  fields: { name: string; label: string; /** No secret, such as an address. */ isPlain?: boolean }[]
  /** How a key of the right kind begins, where the service also has others. Its beginning is shown later on. */
  begins?: string[]
  headers: (fields: Record<string, string>) => Record<string, string>
  /** The host of the customer, where each has one of their own: requests to it begin with "/". */
  site?: (fields: Record<string, string>) => string | undefined
  /** A harmless request that a good key may make. */
  trialUrl: string
  /** An answer without the id means that the service does not know the key. */
  accountFields: AccountFields
}

/** A request that the service sends to us. */
export type ServiceCall = { headers: Headers; body: string; /** As the service knows our address. */ url: string }

/** With what an answer is found that depends on how things stand. */
export type CallWork = { asService: <T>(work: (sql: Sql) => Promise<T>) => Promise<T>; backend: Backend }

export type Calls = {
  /** Proves that the service sent this: the secret is the setting `SLACK_SIGNING_SECRET`, or the key's field `signing_secret`. */
  isGenuine: (call: ServiceCall, secret: string, now: Date) => boolean
  /** The same for a call however often it is sent; undefined for one that only wants the answer. */
  idOf: (call: ServiceCall) => string | undefined
  /** What the service wants to hear, where that is more than "received". */
  answer?: (call: ServiceCall, work: CallWork) => object | undefined | Promise<object | undefined>
}

export type OutsideService = {
  title: string
  category: IntegrationCategory
  connectedBy: Owner[]
  /** A workspace can have several accounts there, each with a sign-in of its own. */
  takesSeveral?: boolean
  /** Offered to these brands only. */
  availableForBrands?: string[]
  /** A function of the database that says why the caller may not connect it in a workspace; null where they may. */
  closedBy?: string
  /** Where requests with the token or key may go. */
  hosts: string[]
  consent?: Consent
  key?: KeyAccess
  calls?: Calls
  /** How requests carry the token, where that is not as usual, or what else stands in their head. */
  headers?: (accessToken: string) => Record<string, string>
  /** The field that holds what it answers, where that does not stand there directly. */
  answersIn?: string
  /** Whether an answer says that the token is no longer good, where its status does not. */
  isRefusal?: (answer: Record<string, unknown>) => boolean
}

/** The default export of a file in `backend/connections/`, which is the service of the file's name. */
export const outsideService = (service: OutsideService): OutsideService => service
