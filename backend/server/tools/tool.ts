import type * as v from 'valibot'
import type { Row } from '~/backend/server/database/database'
import type { AssistantSubject } from '~/packages/core/connections/assistantAccess'

/** What a tool works with. */
export type ToolCall = {
  workspaceId: string
  /** Reads under the rights that the person has at this moment, in this workspace alone. */
  read: <T = Row>(text: string, values?: unknown[]) => Promise<T[]>
  /** The page of a record. */
  linkTo: (kind: string, id: string) => string
  /** The kinds of records that the assistant may read, and those of which it must not hear. */
  openKinds: string[]
  closedKinds: string[]
}

/** Strict: what is spelled wrong would else narrow nothing, and nobody would notice. */
type Fields = v.StrictObjectSchema<v.ObjectEntries, undefined>

export type Tool<T extends Fields = Fields> = {
  /** What people read where the tool is used. */
  title: string
  /** Tells the assistant when to use it, and what it answers. */
  description: string
  /** What the person must have allowed. Without it the tool is there for everybody, and keeps to the open kinds by itself. */
  subject?: AssistantSubject
  /** The kind of record that it reads, which search and history then know, too. */
  kind?: string
  fields: T
  answer(fields: v.InferOutput<T>, call: ToolCall): Promise<object>
}

/** The default export of a file in `backend/tools/`, which assistants call by the file's name. It can only read. */
export const tool = <T extends Fields>(tool: Tool<T>): Tool => tool

/** Thrown by a tool: tells the assistant what it can do better. The log has words of its own, which repeat nothing that was asked. */
export class ToolProblem extends Error {
  readonly logged: string

  constructor(message: string, logged = 'Wrong or missing fields') {
    super(message)
    this.logged = logged
  }
}
