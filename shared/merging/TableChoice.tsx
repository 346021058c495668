import { colon } from '~/packages/core/languages/colon'
import { refusedWords } from '~/packages/db/backendError'
import { useMutation } from '@tanstack/react-query'
import { FileSpreadsheet } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { FileDrop } from '~/shared/ui/FileDrop'
import { Textarea } from '~/shared/ui/Textarea'
import { OwnRows } from './OwnRows'
import { type MergeTable, mergeTableProblem, parsePasted, readMergeFile } from './mergeTable'

type Props = {
  /** The one that was chosen last. */
  table?: MergeTable
  fileName?: string
  onTable: (table: MergeTable, fileName?: string) => void
}

/** Where rows come from: contacts, a workbook, a file, or what was copied from a table. Says what is wrong with one that has none. */
export function TableChoice({ table, fileName, onTable }: Props) {
  const { t } = useTranslation('common')
  const [pasted, setPasted] = useState('')
  const [problem, setProblem] = useState<{ ofFile?: string; ofText?: string }>({})
  const read = useMutation({
    mutationFn: async (file: File) => ({ name: file.name, table: await readMergeFile(file) }),
    onSuccess: ({ name, table: found }) => {
      const wrong = mergeTableProblem(found)
      setProblem({ ofFile: wrong && `${name}${colon()}${wrong}` })
      if (!wrong) onTable(found, name)
    },
    onError: (error) => {
      const usual = t('merge.unreadable', 'This file could not be read. Save it as CSV and try again.')
      setProblem({ ofFile: refusedWords(error, usual) })
    },
    meta: { tellsFailure: true },
  })
  const take = () => {
    const found = parsePasted(pasted)
    const wrong = mergeTableProblem(found)
    setProblem({ ofText: wrong })
    if (!wrong) onTable(found)
  }
  return (
    <div className="grid gap-6">
      {table && (
        <p className="flex items-center gap-2 rounded-md border p-3 text-sm">
          <FileSpreadsheet size={16} className="shrink-0 text-muted-foreground" aria-hidden />
          <span className="min-w-0 flex-1 truncate font-medium">{fileName ?? t('merge.pasted', 'Pasted rows')}</span>
          <span className="tnum shrink-0 text-muted-foreground">
            {t('merge.rows', {
              count: table.rows.length,
              defaultValue_one: '{{count}} row',
              defaultValue_other: '{{count}} rows',
            })}
          </span>
        </p>
      )}
      <OwnRows onTable={onTable} />
      <FileDrop
        label={table ? t('merge.otherFile', 'Another table') : t('merge.file', 'From a file')}
        help={t('merge.fileHelp', 'CSV, XLSX, ODS or JSON, with the names of the columns in the first line')}
        accept=".csv,.tsv,.txt,.xlsx,.ods,.json,text/csv,application/json"
        maxBytes={50 * 1024 * 1024}
        disabled={read.isPending}
        problem={problem.ofFile}
        onFiles={([file]) => file && read.mutate(file)}
      />
      <div className="grid gap-2">
        <Textarea
          label={t('merge.paste', 'Or paste rows or JSON')}
          rows={4}
          value={pasted}
          onChange={setPasted}
          problem={problem.ofText}
        />
        <span>
          <Button disabled={!pasted.trim()} onClick={take}>
            {t('merge.usePasted', 'Use these rows')}
          </Button>
        </span>
      </div>
    </div>
  )
}
