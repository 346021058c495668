import { queryOptions } from '@tanstack/react-query'
import type { RowWrite } from '~/packages/core/offline/queuedWrite'
import { mustWait, queueWrite } from '~/packages/core/offline/writeQueue'
import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { deleteRow } from '~/shared/records/changeRow'
import { requireChanged } from '~/shared/records/requireChanged'
import type { DatabaseChange } from './databaseChanges'
import type { Filter, Group, Property, Question, Row, Sort } from './databases'

/** How a view shows a column. Those without a place follow the others. */
export type ColumnLook = { width?: number; place?: number; is_hidden?: boolean }

export type View = {
  id: string
  name: string | null
  kind: 'table' | 'board'
  filters: Filter[]
  sorts: Sort[]
  group_by: string | null
  columns: Record<string, ColumnLook | undefined>
  sort_order: number | null
}

export type Database = {
  id: string
  page_id: string
  workspace_id: string
  title: string | null
  properties: Property[]
  views: View[]
  /** All of them, or null where they are too many to be here at once. */
  rows: Row[] | null
}

/** Null where it is gone, or not open to the person. */
export async function readDatabase(id: string, signal?: AbortSignal): Promise<Database | null> {
  const asked = backendClient.rpc('read_kb_database', { p_database_id: id })
  const { data } = await (signal ? asked.abortSignal(signal) : asked).throwOnError()
  return data as unknown as Database | null
}

/** A part of the rows in their order. The first says how many there are. */
export type RowsPart = { rows: Row[]; count?: number; groups?: Group[] }

export async function readRows(
  id: string,
  { filters, sorts, group_by, search }: Question,
  from: number,
  limit: number,
  signal?: AbortSignal,
): Promise<RowsPart> {
  const question = { filters, sorts, group_by, search } as unknown as Json
  const asked = backendClient.rpc('read_kb_rows', {
    p_database_id: id,
    p_question: question,
    p_from: from,
    p_limit: limit,
  })
  const { data } = await (signal ? asked.abortSignal(signal) : asked).throwOnError()
  return data as unknown as RowsPart
}

export const databaseQuery = (id: string) =>
  queryOptions({
    queryKey: ['kb-databases', id],
    queryFn: ({ signal }) => readDatabase(id, signal),
    enabled: id !== '',
    staleTime: 30_000,
  })

/** So many rows of a long database are read at a time. */
export const rowsAtOnce = 100

export const rowsQuery = (id: string, question: Question, from: number) =>
  queryOptions({
    queryKey: ['kb-databases', id, 'rows', question, from],
    queryFn: ({ signal }) => readRows(id, question, from, rowsAtOnce, signal),
    staleTime: 30_000,
  })

/** One row by itself, kept as a part of the rows so that it changes with them. */
export const rowQuery = (id: string, rowId: string) =>
  queryOptions({
    queryKey: ['kb-databases', id, 'rows', rowId],
    queryFn: async ({ signal }): Promise<RowsPart> => {
      const asked = backendClient.from('kb_database_rows').select('id, properties, sort_order')
      const found = asked.eq('database_id', id).eq('id', rowId).abortSignal(signal)
      return { rows: (await found.throwOnError()).data as unknown as Row[] }
    },
    staleTime: 30_000,
  })

export async function createDatabase(pageId: string, titleColumn: string, view: string): Promise<string> {
  const names = { p_title_column: titleColumn, p_view: view }
  return (await backendClient.rpc('new_kb_database', { p_page_id: pageId, ...names }).throwOnError()).data
}

/** The same database once more, in a page. One that was cut out of this page is itself put back into it. */
export async function copyDatabase(id: string, pageId: string, isCut = false): Promise<string> {
  const copy = { p_database_id: id, p_page_id: pageId, p_is_moved: isCut }
  return (await backendClient.rpc('copy_kb_database', copy).throwOnError()).data
}

export type Stored = { id: string; updated_at: string }
const stamp = 'id, updated_at'

/** Where its rows belong. */
export type DatabasePlace = Pick<Database, 'id' | 'page_id' | 'workspace_id' | 'title'>

type Answer = { data: unknown; error: Error | null; status: number }

const waiting = ['kb_database_rows', 'set_kb_cell', 'change_kb_column']

/** What somebody writes in a row waits in the browser while the backend can't be reached, or a choice that it needs waits. */
async function writeInRow(ids: string[], write: RowWrite, ask: () => PromiseLike<Answer>): Promise<Stored[]> {
  const waits = await Promise.all(waiting.map((name) => mustWait(name, ids)))
  if (!waits.includes(true)) {
    const { data, error, status } = await ask()
    if (!error) return [data].flat() as Stored[]
    if (status !== 0) throw error
  }
  await queueWrite(write)
  return []
}

/** Stores one change, and answers which row of which table has it, and since when. */
export async function storeChange(
  { id, page_id, workspace_id, title }: DatabasePlace,
  change: DatabaseChange,
): Promise<Stored[]> {
  const label = title || translations.t('kb:database.database', 'Database')
  switch (change.kind) {
    case 'cell': {
      const { rowId } = change
      const values = { p_row_id: rowId, p_property_id: change.propertyId, p_value: change.value as Json }
      const write: RowWrite = { kind: 'call', resource: 'set_kb_cell', label, madeId: rowId, values }
      return writeInRow([rowId, change.propertyId], write, () => backendClient.rpc('set_kb_cell', values))
    }
    case 'column': {
      const { propertyId, next, previous } = change
      const values = { p_database_id: id, p_property_id: propertyId, p_change: next as unknown as Json }
      const ask = () => backendClient.rpc('change_kb_column', values)
      if (!next.option || previous.option) return [(await ask().throwOnError()).data as Stored]
      const write: RowWrite = { kind: 'call', resource: 'change_kb_column', label, madeId: propertyId, values }
      return writeInRow([propertyId], write, ask)
    }
    case 'look': {
      const look = { p_property_id: change.propertyId, p_change: change.next as Json }
      const asked = backendClient.rpc('set_kb_view_column', { p_view_id: change.viewId, ...look })
      return [(await asked.throwOnError()).data as Stored]
    }
    case 'title':
      return requireChanged<Stored>(
        (
          await backendClient
            .from('kb_databases')
            .update({ title: change.next })
            .eq('id', id)
            .select(stamp)
            .throwOnError()
        ).data,
      )
    case 'view': {
      const { filters, sorts, ...others } = change.next
      const next = {
        ...others,
        ...(filters && { filters: filters as unknown as Json }),
        ...(sorts && { sorts: sorts as unknown as Json }),
      }
      const asked = backendClient.from('kb_database_views').update(next).eq('id', change.viewId)
      return requireChanged<Stored>((await asked.select(stamp).throwOnError()).data)
    }
    case 'row': {
      if (!change.isThere) return deleteRow('kb_database_rows', change.row.id).then(() => [])
      const place = { database_id: id, page_id, workspace_id }
      const row = { ...change.row, ...place, properties: change.row.properties as Json }
      const write: RowWrite = { kind: 'insert', resource: 'kb_database_rows', label, row }
      return writeInRow([row.id, ...Object.keys(change.row.properties)], write, () =>
        backendClient.from('kb_database_rows').insert(row).select(stamp),
      )
    }
    case 'whole view': {
      if (!change.isThere) return deleteRow('kb_database_views', change.view.id).then(() => [])
      const { filters, sorts, columns, ...view } = change.view
      const asked = backendClient.from('kb_database_views').insert({
        ...view,
        filters: filters as unknown as Json,
        sorts: sorts as unknown as Json,
        columns: columns as unknown as Json,
        database_id: id,
        page_id,
        workspace_id,
      })
      return (await asked.select(stamp).throwOnError()).data
    }
  }
}
