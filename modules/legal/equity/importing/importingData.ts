import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { jsonObject } from '~/packages/db/jsonObject'
import { fetchAllRows } from '~/packages/db/fetchAllRows'
import { readTables } from '~/shared/spreadsheets/readTable'
import type { ImportedRegister, OpenedFile, Register } from './checkedImport'
import { wholeMark } from './checkShares'
import { fileKindOf } from './fileKinds'

/** The tables of files as somebody dropped them, a workbook with one for each sheet. Those without rows say nothing. */
export async function openFiles(files: File[]): Promise<OpenedFile[]> {
  const opened = await Promise.all(
    files.map(async (file) => {
      const tables = await readTables(file)
      return tables.map(({ name, table: [head = [], ...lines] }): OpenedFile => {
        const headers = head.map((header) => header.trim().toLowerCase())
        return {
          id: crypto.randomUUID(),
          name: name === file.name ? name : `${file.name}, ${name}`,
          kind: fileKindOf(name, headers),
          rows: lines.map((line) => Object.fromEntries(headers.map((header, place) => [header, line[place] ?? '']))),
        }
      })
    }),
  )
  return opened.flat().filter(({ rows }) => rows.length > 0)
}

/** The register as it is now, to compare files with it. */
export async function readRegister(entityId: string): Promise<Register> {
  const [holders, classes, plans, held, lines, grants] = await Promise.all([
    fetchAllRows(() =>
      backendClient
        .from('equity_stakeholders')
        .select('id, name, email, phone, institution_name, address, origin')
        .eq('entity_id', entityId)
        .order('id'),
    ),
    backendClient.rpc('equity_class_totals', { p_entity_id: entityId }).throwOnError(),
    fetchAllRows(() =>
      backendClient.from('equity_plans').select('id, name, share_class_id').eq('entity_id', entityId).order('id'),
    ),
    fetchAllRows(() =>
      backendClient
        .from('cap_table_entries')
        .select('stakeholder_id, share_class_id, shares_owned')
        .eq('entity_id', entityId)
        .eq('is_active', true)
        .order('id'),
    ),
    fetchAllRows(() =>
      backendClient
        .from('equity_transactions')
        .select('origin, to_stakeholder_id, share_class_id')
        .eq('entity_id', entityId)
        .not('origin', 'is', null)
        .eq('is_corrected', false)
        .order('id'),
    ),
    fetchAllRows(() =>
      backendClient
        .from('equity_grants')
        .select('origin')
        .eq('entity_id', entityId)
        .not('origin', 'is', null)
        .order('id'),
    ),
  ])
  const whole = lines
    .filter(({ origin }) => origin?.startsWith('["holding"'))
    .map(({ to_stakeholder_id, share_class_id }) => wholeMark(to_stakeholder_id ?? '', share_class_id ?? ''))
  return {
    holders: holders.map((holder) => ({ ...holder, address: jsonObject(holder.address) })),
    classes: classes.data,
    plans,
    held,
    origins: new Set([...[...lines, ...grants].flatMap(({ origin }) => origin ?? []), ...whole]),
  }
}

/** All of it comes in, or nothing. */
export const importCapTable = (entity_id: string, register: ImportedRegister) =>
  callFunction('import-cap-table', { entity_id, register })
