// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { writeCsv } from '~/packages/core/files/csvText'
import { parseInBackground } from '~/shared/records/parseDelimitedText'
import type { LedgerLine } from '~/modules/legal/equity/equityData'
import { readHolders, readTransactions } from './readLists'
import { columnsFor, holderFields, readRecords, transactionFields, type CsvFieldDefinition } from './registerColumns'
import { holdingRows, ledgerRows } from './registerFiles'

async function read<Field extends string>(text: string, fields: readonly CsvFieldDefinition<Field>[]) {
  const table = await parseInBackground(text)
  const columns = columnsFor(fields, (_, english) => english)(table)
  return readRecords(table, columns, fields)
}

it('finds columns by their headers, names what is missing by row, and takes nobody twice', async () => {
  const file =
    'NAME,tax number,E-mail,stakeholder_type,Size\r\n"Berg, Elin",1,x,Founder,4\n,,,\n,2,,\nKari,,,\nKARI,,,\nOla,3,,\nAda,,a\nAda,,b'
  const { records, missing, unmapped } = await read(file, holderFields)
  expect(missing.map(({ row, field }) => [row, field.key])).toEqual([[2, 'name']])
  expect(unmapped).toEqual(['Size'])
  const { rows, refusals } = readHolders(records, [{ id: '1', name: 'ola', email: 'ola@vik.example' }])
  expect(rows).toMatchObject([
    { name: 'Berg, Elin', email: 'x', tax_id: '1', stakeholder_type: 'founder' },
    { name: 'Kari', tax_id: null, stakeholder_type: null },
    { name: 'Ada', email: 'a' },
    { name: 'Ada', email: 'b' },
  ])
  expect(refusals).toMatchObject([
    { row: 4, reason: 'known' },
    { row: 5, reason: 'known' },
  ])
})

it('finds columns by what they are called in the language of the person', async () => {
  const table = await parseInBackground('הערות,מייל,שם\nx,elin@berg.example,Elin Berg')
  const hebrew: Record<string, string> = { Name: 'שם', Email: 'מייל', Notes: 'הערות' }
  const columns = columnsFor(holderFields, (_, english) => hebrew[english] ?? english)(table)
  expect(columns.map(({ field }) => field)).toEqual(['notes', 'email', 'name'])
})

it('writes the register so that each value keeps its column, and reads it again', async () => {
  const holding = {
    shareholder_name: 'Berg, "Elin"',
    shareholder_type: 'founder',
    share_class: 'Common',
    shares_owned: 1,
  }
  const list = writeCsv(holdingRows([holding], { issued: 3, diluted: 4 }))
  expect(list.split('\n')[1]).toBe('"Berg, ""Elin""",founder,Common,1,33.33%,25.00%')
  expect((await read(list, holderFields)).records).toEqual([
    { row: 1, values: { name: 'Berg, "Elin"', stakeholder_type: 'founder' } },
  ])
  const line = {
    transaction_date: '2024-03-01',
    transaction_type: 'issuance',
    grant_id: null,
    from: null,
    to: { name: 'Berg, Elin' },
    share_class: { class_name: 'Common' },
    shares: 1200.5,
    price_per_share: 0.25,
    total_consideration: 300.13,
    certificate_number: 'C-1',
  } as unknown as LedgerLine
  const sold = {
    ...line,
    transaction_type: 'transfer',
    from: line.to,
    to: { name: 'Kari' },
    transaction_date: '2024-02-01',
  } as LedgerLine
  const granted = { ...line, grant_id: 'g' }
  const takenBack = { ...line, is_corrected: true }
  const lost = { ...line, to: { name: 'Nobody' } } as LedgerLine
  const vague = { ...line, shares: 'n/a' } as unknown as LedgerLine
  const twice = { ...line, to: { name: 'Ola' } } as LedgerLine
  const { records, unmapped } = await read(
    writeCsv(ledgerRows([line, sold, granted, lost, vague, twice, takenBack])),
    transactionFields,
  )
  expect(unmapped).toEqual(['Total'])
  const holders = ['Berg, Elin', 'Kari', 'Ola', 'ola'].map((name, place) => ({ id: String(place), name, email: null }))
  const { rows, refusals } = readTransactions(records, {
    holders,
    classes: [{ id: 'c', class_name: 'common' }],
    recorded: [],
    locale: 'en',
    today: '2026-01-01',
  })
  expect(rows).toMatchObject([
    { row: 2, transaction_type: 'transfer', from_stakeholder_id: '0', to_stakeholder_id: '1' },
    {
      row: 1,
      transaction_date: '2024-03-01',
      shares: 1200.5,
      price_per_share: 0.25,
      share_class_id: 'c',
      to_stakeholder_id: '0',
    },
  ])
  expect(refusals.map(({ row, reason }) => [row, reason])).toEqual([
    [3, 'type'],
    [4, 'holder'],
    [5, 'shares'],
    [6, 'namesakes'],
    [7, 'type'],
  ])
})

it('finds the lines that the ledger has already, each recorded one once', async () => {
  const file = `Date,Type,To,Share Class,Shares,Price/Share,Certificate
2024-03-01,issuance,Kari,Common,100,0,C-1
2024-03-01,New shares,KARI,common,100,,
2024-03-01,issuance,Kari,Common,100,2,
2024-03-02,issuance,Kari,Common,100,,`
  const { records } = await read(file, transactionFields)
  const register = {
    holders: [{ id: 'k', name: 'Kari', email: null }],
    classes: [{ id: 'c', class_name: 'Common' }],
    locale: 'en',
    today: '2026-01-01',
  }
  const again = (recorded: Parameters<typeof readTransactions>[1]['recorded']) => [
    ...readTransactions(records, { ...register, recorded }).repeated.values(),
  ]
  const { rows } = readTransactions(records, { ...register, recorded: [] })
  expect([again([]), again(rows.slice(0, 1)), again(rows)]).toEqual([[], [1], [1, 2, 3, 4]])
})
