/*
 * Lets someone read opening balances from a spreadsheet and correct how it was understood. A
 * chosen file is parsed into a table, readFirst makes the first interpretation, and the result
 * goes to the parent through onChange. The parent holds that ImportedFile and passes it back, so
 * each correction sends up a new copy. Only the open row and the progress of reading are kept
 * here.
 */
import { refusedWords } from '~/packages/db/backendError'
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Account } from '~/packages/core/reports/accounts'
import { readTable } from '~/shared/spreadsheets/readTable'
import { FileDrop } from '~/shared/ui/FileDrop'
import { Problem } from '~/shared/ui/Problem'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { BalanceSums } from './BalanceSums'
import { readFirst, readWith, type ImportedFile } from './importedFile'
import { importFields, summaryNames, type ImportField } from './importedTable'
import { MappingRow } from './MappingRow'
import { importedLines, type OpeningLine } from './openingBalances'

type Props = {
  accounts: Account[]
  /**
   * Undefined until a file has been read, and until then only the drop area is shown.
   */
  file: ImportedFile | undefined
  onChange: (file: ImportedFile) => void
  /**
   * Used here only for the totals. The amounts in the rows are worked out separately, one mapping
   * at a time.
   */
  lines: OpeningLine[]
}

/**
 * The option for a field that has no column. Select values are strings, so the null in
 * file.columns is translated to this and back.
 */
const none = 'none'

/** Balances or a whole chart of accounts from another system: what was found can be changed in every respect. */
export function FileBalances({ accounts, file, onChange, lines }: Props) {
  const { t, i18n } = useTranslation('finance')
  // The id of the one mapping whose fields are open. Opening another row closes the first.
  const [edited, setEdited] = useState<string>()
  // Only the latest reading's state is shown: the drop area is disabled while it runs and shows
  // the problem if it fails. A file read earlier stays in place after a failure, since onChange is
  // called only on success.
  const read = useMutation({
    // The name travels with the table because onSuccess needs both.
    mutationFn: async (chosen: File) => ({ name: chosen.name, table: await readTable(chosen) }),
    meta: { tellsFailure: true },
    onSuccess: ({ name, table }) => {
      // Writes 1.5 in the user's language to see its decimal mark: "1,5" gives a comma and "1.5" a
      // point. It is handed to readFirst, and the user can change the mark afterwards.
      const usual = (1.5).toLocaleString(i18n.language).includes(',') ? ',' : '.'
      onChange(readFirst(name, table, accounts, usual))
    },
  })
  // These rows become no mapping, so their names are listed under the table to let the user notice
  // a wrong omission.
  const leftOut = file ? summaryNames(file.table, file.headerRow) : []
  // Joins the names as the language does, in English with commas and "and".
  const names = new Intl.ListFormat(i18n.language)
  // The Record type demands a label for each ImportField, so a new field without one fails the
  // type check.
  const fieldNames: Record<ImportField, string> = {
    name: t('column.name', 'Account name'),
    code: t('column.code', 'Number'),
    accountType: t('column.type', 'Type'),
    debit: t('debit', 'Debit'),
    credit: t('credit', 'Credit'),
    balance: t('column.balance', 'Balance'),
  }
  // Column choices travel as strings: the third column is "2" and is stored as 2, and column 0
  // survives because only null or undefined falls back to none. A changed column or decimal mark
  // goes through readWith, since the cells must be interpreted again. A changed style is only
  // stored, as importedLines applies it when the lines are made. An edited row replaces the
  // mapping with the same id, so that id must stay the same through an edit.
  return (
    <div className="grid gap-6">
      <FileDrop
        label={
          file ? t('opening.otherFile', 'Read another file') : t('opening.theFile', 'Balances or chart of accounts')
        }
        help={file?.name ?? t('opening.fileHelp', 'CSV, XLSX or ODS')}
        accept=".csv,.txt,.xlsx,.ods,text/csv"
        maxBytes={20 * 1024 * 1024}
        disabled={read.isPending}
        problem={
          read.error ? refusedWords(read.error, t('opening.unreadable', 'This file could not be read')) : undefined
        }
        onFiles={([chosen]) => chosen && read.mutate(chosen)}
      />
      {file && (
        <>
          <div className="grid grid-cols-2 gap-4 sm:grid-cols-3 lg:grid-cols-4">
            {importFields.map((field) => (
              <Select
                key={field}
                size="sm"
                label={fieldNames[field]}
                options={[
                  { value: none, label: t('column.none', 'Not in the file') },
                  ...(file.table[file.headerRow] ?? []).map((head, index) => ({
                    value: String(index),
                    label: head || t('column.unnamed', 'Column {{number}}', { number: index + 1 }),
                  })),
                ]}
                value={String(file.columns[field] ?? none)}
                onChange={(column) =>
                  onChange(
                    readWith(
                      { ...file, columns: { ...file.columns, [field]: column === none ? null : Number(column) } },
                      accounts,
                    ),
                  )
                }
              />
            ))}
            <SegmentedRadioGroup
              size="sm"
              label={t('column.mark', 'Amounts look like')}
              options={[
                { value: '.', label: '1,250.50' },
                { value: ',', label: '1.250,50' },
              ]}
              value={file.mark}
              onChange={(mark) => onChange(readWith({ ...file, mark }, accounts))}
            />
            {file.columns.balance !== null && (
              <Select
                size="sm"
                label={t('column.style', 'Balances')}
                options={[
                  { value: 'usual', label: t('column.usual', 'On the usual side of the account') },
                  { value: 'signed', label: t('column.signed', 'Debit is positive, credit negative') },
                ]}
                value={file.style}
                onChange={(style) => onChange({ ...file, style })}
              />
            )}
          </div>
          {file.mappings.length === 0 ? (
            <Problem>
              {t('i18n.noDataRowsFoundPleaseCheck', 'No data rows found. Please check your column mapping.')}
            </Problem>
          ) : (
            <div>
              <ul aria-label={t('tabs.accounts', 'Accounts')} className="border-t">
                {file.mappings.map((mapping) => (
                  <MappingRow
                    key={mapping.id}
                    mapping={mapping}
                    line={importedLines([mapping], accounts, file.style)[0]}
                    accounts={accounts}
                    isOpen={edited === mapping.id}
                    onToggle={() => setEdited(edited === mapping.id ? undefined : mapping.id)}
                    onChange={(next) =>
                      onChange({ ...file, mappings: file.mappings.map((one) => (one.id === next.id ? next : one)) })
                    }
                  />
                ))}
              </ul>
              <BalanceSums lines={lines} />
              {leftOut.length > 0 && (
                <p className="mt-2 text-xs text-muted-foreground">
                  {t('opening.leftOut', 'Left out as headings and totals: {{names}}', { names: names.format(leftOut) })}
                </p>
              )}
            </div>
          )}
        </>
      )}
    </div>
  )
}
