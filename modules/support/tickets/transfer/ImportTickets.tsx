import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { reasonOf } from '~/shared/notices/reasonOf'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { errorMessageOf } from '~/packages/db/backendError'
import { decodeText } from '~/packages/core/files/decodeText'
import { parseInBackground, type DelimitedTable } from '~/shared/records/parseDelimitedText'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { FileDrop } from '~/shared/ui/FileDrop'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { columnsOfTickets, startTicketImport, type TicketColumn } from './ticketImport'
import { TicketColumns } from './TicketColumns'
import { useReadTickets } from './useReadTickets'

const mostBytes = 10 * 1024 * 1024

/** Brings old tickets in, from a file or from what was copied out of a table. */
export function ImportTickets({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('support')
  const workspaceId = useWorkspaceId()
  const refresh = useTableRefresh()
  const [pasted, setPasted] = useState('')
  const [problem, setProblem] = useState<string>()
  const [name, setName] = useState('')
  const [table, setTable] = useState<DelimitedTable>()
  const [columns, setColumns] = useState<TicketColumn[]>([])
  const [id] = useState(() => crypto.randomUUID())
  const ready = useReadTickets(table, columns)
  const start = useMutation({
    mutationFn: () => startTicketImport({ id, workspace_id: workspaceId, name, rows: ready?.rows ?? [] }),
    meta: { failureTitle: t('import.notBegun', 'The import could not be started') },
    onSuccess: () => {
      void refresh('background_jobs')
      showToast({
        title: t('import.begun', 'The import has begun'),
        text: t('import.begunText', 'It continues by itself. Catch Up shows its progress.'),
      })
      onClose()
    },
  })

  const goOn = (next: DelimitedTable, title: string) => {
    setProblem(undefined)
    setName(title)
    setColumns(columnsOfTickets(next))
    setTable(next)
  }
  const readPasted = async () => {
    const typed = pasted.trim()
    if (!typed) return setProblem(t('i18n.pasteSomeCsvOrTsvData', 'Paste some CSV or TSV data first.'))
    const next = await parseInBackground(typed).catch((error: unknown) =>
      setProblem(t('i18n.failedToParse', 'Failed to parse: {{error}}', { error: errorMessageOf(error) })),
    )
    if (!next) return
    if (next.headers.length === 0) {
      return setProblem(
        t('i18n.noHeadersDetectedTheFirstRow', 'No headers detected. The first row must contain column names.'),
      )
    }
    if (next.rows.length === 0) {
      return setProblem(t('i18n.headersParsedButNoDataRows', 'Headers parsed, but no data rows were found.'))
    }
    goOn(next, t('import.pasted', 'Pasted tickets'))
  }
  const readFile = async (file: File) => {
    if (file.size > mostBytes) {
      return setProblem(t('i18n.fileTooLargePleaseKeepImports', 'File too large. Please keep imports under 10 MB.'))
    }
    try {
      const content = decodeText(await file.arrayBuffer())
      const next = await parseInBackground(content)
      setPasted(content)
      if (next.headers.length === 0) {
        return setProblem(t('i18n.noHeadersDetectedInFile', 'No headers detected in file.'))
      }
      goOn(next, file.name)
      showToast({
        kind: 'info',
        title: t('i18n.loadedRowsFromFile', 'Loaded {{count}} rows from {{file}}', {
          count: next.rows.length,
          file: file.name,
          defaultValue_one: 'Loaded {{count}} row from {{file}}',
        }),
      })
    } catch (error) {
      const words = { error: reasonOf(error) }
      setProblem(t('i18n.failedToReadFile', 'Failed to read file: {{error}}', words))
    }
  }

  const count = ready?.rows.length ?? 0
  return (
    <Dialog
      size="lg"
      title={t('import.title', 'Import tickets')}
      text={t('import.text', 'Customers are not told.')}
      onClose={onClose}
      action={
        table
          ? {
              label: ready
                ? t('import.start', {
                    count,
                    defaultValue_one: 'Import {{count}} ticket',
                    defaultValue_other: 'Import {{count}} tickets',
                  })
                : t('import.title', 'Import tickets'),
              disabled: count === 0,
              loading: start.isPending,
              onClick: () => start.mutate(),
            }
          : { label: t('import.next', 'Match columns'), onClick: () => void readPasted() }
      }
      footer={table && <Button onClick={() => setTable(undefined)}>{t('common:back', 'Back')}</Button>}
    >
      {table ? (
        <TicketColumns columns={columns} onColumns={setColumns} ready={ready} />
      ) : (
        <div className="grid gap-4">
          <FileDrop
            label={t('import.file', 'From a file')}
            help={t('import.fileHelp', 'CSV or TSV, with the names of the columns in the first line')}
            accept=".csv,.tsv,.txt,text/csv,text/tab-separated-values"
            onFiles={([file]) => file && void readFile(file)}
          />
          <Textarea
            label={t('import.paste', 'Or paste rows from a table')}
            rows={6}
            value={pasted}
            problem={problem}
            onChange={(text) => {
              setPasted(text)
              setProblem(undefined)
            }}
          />
        </div>
      )}
    </Dialog>
  )
}
