import type { Database } from '~/packages/db/database.types'

/** What all records have. */
export type RecordRow = { id: string; workspace_id: string; updated_at: string }

/** What to write of a record: the named columns and no others. */
export type Change<Row> = Partial<Row> & { id: string }

/** A record before a change and after it. */
export type Changed<Row> = { before: Row; after: Row }

export type Caller = { workspaceId: string; userId: string }

/** What the application has to know of a kind of record to change it. `New` is what its form hands over. */
export type RecordKind<Row extends RecordRow, New = Partial<Row>> = {
  /** As the schema calls it in `recorded`: "deal". */
  kind: string
  table: keyof Database['public']['Tables']
  /** The cached lists and figures that show its records, by the first words of their keys. */
  lists: string[]
  nameOf: (record: Row) => string
  words: {
    /** "The deal could not be created" */
    notCreated: string
    /** "The change could not be saved" without it. */
    notChanged?: string
    /** "Deal deleted", or "3 deals deleted" */
    deleted: (count: number) => string
  }
  /** The columns of a new record, where they are not what the form hands over. */
  begin?: (values: New, caller: Caller) => Partial<Row> | Promise<Partial<Row>>
  /** Tells others within the page of stored changes. */
  onChanged?: (changed: Changed<Row>[]) => void
  /** Lists of other records, which may stand elsewhere once these have changed. */
  followers?: string[]
  /** Deleted records lie in the bin, from which Undo takes them. Others are gone for good. */
  hasBin?: boolean
  /** Deletes them where more is to do than to delete their rows. */
  erase?: (ids: string[]) => Promise<Row[]>
  /** Where more than the rows of lists shows a change, as a board does: shows it there before the backend has answered. */
  show?: (changes: Change<Row>[]) => Promise<Shown | undefined>
  /** Lists that `show` keeps right. They are read again only after records were made or deleted. */
  boards?: string[]
}

export type Shown = {
  putBack: () => void
  /** When the change is stored, or refused. */
  finish?: () => void
}
