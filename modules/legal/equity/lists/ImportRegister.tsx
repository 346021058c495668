import { comma } from '~/packages/core/languages/comma'
import { useMutation, useQuery } from '@tanstack/react-query'
import { useMemo, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { normalizeBackendError } from '~/packages/db/backendError'
import { ImportedList } from '~/shared/records/ImportedList'
import { RefusedLines } from '~/shared/records/RefusedLines'
import { useImportedList } from '~/shared/records/useImportedList'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { TextLink } from '~/shared/ui/TextLink'
import { equityToday } from '~/modules/legal/equity/shares'
import { useEquityRefresh, useRegister } from '~/modules/legal/equity/useEquity'
import { knownHoldersQuery, recordedLinesQuery, storeHolders, storeTransactions } from './importData'
import { readHolders, readTransactions, type ReadHolder, type ReadTransaction, type Reason } from './readLists'
import {
  columnsFor,
  holderFields,
  readRecords,
  transactionFields,
  type CsvFieldDefinition,
  type CsvRecord,
  type HolderField,
  type TransactionField,
} from './registerColumns'

type ListProps = { onClose: () => void }

export function ImportHolders({ onClose }: ListProps) {
  const { t } = useTranslation('equity')
  const workspaceId = useWorkspaceId()
  const { entityId } = useRegister()
  const known = useQuery(knownHoldersQuery(entityId)).data
  return (
    <ImportRegister<HolderField, ReadHolder>
      title={t('csv.importHolders', 'Import holders')}
      file={t('csv.holderFile', 'A list of holders')}
      fields={holderFields}
      read={known && ((records) => readHolders(records, known))}
      store={(rows) => storeHolders(workspaceId, entityId, rows)}
      leavesSharesOut
      onClose={onClose}
    />
  )
}

export function ImportTransactions({ onClose }: ListProps) {
  const { t, i18n } = useTranslation('equity')
  const { entityId, classes } = useRegister()
  const holders = useQuery(knownHoldersQuery(entityId)).data
  const recorded = useQuery(recordedLinesQuery(entityId)).data
  const register = holders && recorded && classes.data && { holders, recorded, classes: classes.data }
  return (
    <ImportRegister<TransactionField, ReadTransaction>
      title={t('csv.importTransactions', 'Import transactions')}
      file={t('csv.transactionFile', 'A list of transactions')}
      fields={transactionFields}
      read={
        register &&
        ((records) => readTransactions(records, { ...register, locale: i18n.language, today: equityToday() }))
      }
      store={storeTransactions}
      onClose={onClose}
    />
  )
}

type Refusal = { row: number; reason: Reason }
type Props<Field extends string, Row> = ListProps & {
  title: string
  file: string
  fields: readonly CsvFieldDefinition<Field>[]
  /** Absent until the register is known. */
  read:
    | ((records: CsvRecord<Field>[]) => {
        rows: Row[]
        refusals: Refusal[]
        /** Those of `rows` that come in only if the person wants them twice, with their places. */
        repeated?: Map<Row, number>
      })
    | undefined
  /** All of them, or none. */
  store: (rows: Row[]) => Promise<void>
  /** What people hold comes in on a page of its own. */
  leavesSharesOut?: boolean
}

/** Brings a plain list into the register. Nothing is written before the person has seen what comes. */
function ImportRegister<Field extends string, Row>(props: Props<Field, Row>) {
  const { title, file, fields, read, store, leavesSharesOut, onClose } = props
  const { t } = useTranslation('equity')
  const refresh = useEquityRefresh()
  const words = useReasons()
  const list = useImportedList(columnsFor(fields, t))
  const { table, columns } = list
  const isReady = read !== undefined
  const found = useMemo(() => {
    if (!table || !read) return undefined
    const { records, missing, unmapped } = readRecords(table, columns, fields)
    return { missing, unmapped, ...read(records) }
    // oxlint-disable-next-line react-hooks/exhaustive-deps -- rows keep their ids while the register stays the same
  }, [table, columns, isReady])
  const [takesRepeated, setTakesRepeated] = useState(false)
  const repeated = found?.repeated ?? new Map<Row, number>()
  const rows = (found?.rows ?? []).filter((row) => takesRepeated || !repeated.has(row))
  const start = useMutation({
    mutationFn: store,
    onSuccess: (_, stored) => {
      showToast({
        title: t('csv.imported', {
          defaultValue_one: '{{count}} row imported',
          defaultValue_other: '{{count}} rows imported',
          count: stored.length,
        }),
      })
      onClose()
    },
    onError: (error) => {
      const { hint, message } = normalizeBackendError(error)
      const row = /^row (\d+)$/.exec(hint ?? '')?.[1]
      showToast({
        kind: 'error',
        title: t('csv.notImported', 'Nothing was imported'),
        text: row ? t('csv.rowRefused', 'Row {{row}}: {{reason}}', { row, reason: message }) : message,
      })
    },
    onSettled: refresh,
    meta: { tellsFailure: true },
  })
  const problems = [
    ...(found?.missing ?? []).map(({ row, field: { label } }) => ({
      line: row,
      name: t('csvUpload.rowMissingField', 'Row {{row}}: Missing required field "{{field}}"', {
        row,
        field: t(label.key, label.english),
      }),
      reason: '',
    })),
    ...[
      ...(found?.refusals ?? []),
      ...(takesRepeated ? [] : Array.from(repeated.values(), (row) => ({ row, reason: 'recorded' as const }))),
    ].map(({ row, reason }) => ({
      line: row,
      name: t('csv.rowRefused', 'Row {{row}}: {{reason}}', { row, reason: words[reason] }),
      reason: '',
    })),
  ]
    .toSorted((one, other) => one.line - other.line)
    // Several things may be missing in one row.
    .map((problem, line) => ({ ...problem, line }))
  return (
    <Dialog
      size="lg"
      title={title}
      onClose={onClose}
      action={
        list.isOpen
          ? {
              label: t('csv.import', {
                defaultValue_one: 'Import {{count}} row',
                defaultValue_other: 'Import {{count}} rows',
                count: rows.length,
              }),
              disabled: rows.length === 0,
              loading: start.isPending,
              onClick: () => start.mutate(rows),
            }
          : undefined
      }
    >
      <div className="grid gap-5">
        {problems.length > 0 && (
          <RefusedLines title={t('csv.leftOut', 'These rows stay out')} lines={problems} placeOf={() => ''} />
        )}
        {repeated.size > 0 && (
          <Checkbox
            label={t('csv.repeat', {
              defaultValue_one: 'Record {{count}} row again that is in the ledger already',
              defaultValue_other: 'Record {{count}} rows again that are in the ledger already',
              count: repeated.size,
            })}
            value={takesRepeated}
            onChange={setTakesRepeated}
          />
        )}
        {found && found.unmapped.length > 0 && (
          <p className="text-sm text-muted-foreground">
            {t('csvUpload.unmappedColumns', 'Unmapped columns (will be skipped): {{columns}}', {
              columns: found.unmapped.join(comma()),
            })}{' '}
            {leavesSharesOut && found.unmapped.some((name) => /shares|aksjer/i.test(name)) && (
              <TextLink size="sm" to="/ops/equity/import">
                {t('csv.withShares', 'Bring their shares, too')}
              </TextLink>
            )}
          </p>
        )}
        <ImportedList
          list={list}
          fields={fields.map(({ key }) => key)}
          names={
            Object.fromEntries(fields.map(({ key, label }) => [key, label])) as Record<
              Field,
              (typeof fields)[0]['label']
            >
          }
          label={file}
          help={t('csv.help', 'CSV, with these columns: {{columns}}', {
            columns: fields.map(({ label }) => t(label.key, label.english)).join(comma()),
          })}
        />
      </div>
    </Dialog>
  )
}

function useReasons(): Record<Reason, string> {
  const { t } = useTranslation('equity')
  return {
    known: t('csv.known', 'Already among the holders'),
    recorded: t('csv.recorded', 'In the ledger already'),
    type: t('csv.noType', 'This kind of transaction can’t be imported'),
    day: t('csv.noDay', 'No day that can be read'),
    shares: t('csv.noShares', 'No number of shares'),
    price: t('csv.noPrice', 'No price that can be read'),
    class: t('csv.noClass', 'No share class of this name'),
    holder: t('csv.noHolder', 'No holder of this name. Add them first'),
    namesakes: t('csv.namesakes', 'Several holders have this name. Record it by hand'),
    sides: t('csv.noSides', 'Nobody gives or gets the shares'),
  }
}
