/*
 * Asks for a table to import, either as a file or by the link of a Google sheet. A file goes
 * straight to its importer, which gets onFound to call. A link is read by the mutation, whose
 * result is either passed to onFound or explained under the field. The field for a key appears
 * once a sheet turns out to be private.
 */
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { FileDrop } from '~/shared/ui/FileDrop'
import { TextField } from '~/shared/ui/TextField'
import { importGoogleSheetWithApiKey, importPublicGoogleSheet, type ImportResult, pendingOf } from './googleSheets'
import { acceptedFiles, importSpreadsheetFile } from './importSpreadsheetFile'
import { foundSheets, type PendingImport } from './pendingImport'

type Props = { onFound: (pending: PendingImport) => void; onClose: () => void }

/** A file, or the link of a Google sheet. */
export function SourceDialog({ onFound, onClose }: Props) {
  const { t, i18n } = useTranslation('sheets')
  const { book } = useSheetEditor()
  const [link, setLink] = useState('')
  // Trimmed before use, so a key of spaces alone counts as none and the link is read as a public
  // one.
  const [key, setKey] = useState('')
  // A sheet that cannot be read may come back as a result without success, so onSuccess has to
  // look at it before going on.
  const read = useMutation({
    mutationFn: () => (key.trim() ? importGoogleSheetWithApiKey(link, key.trim()) : importPublicGoogleSheet(link)),
    onSuccess: (result) => {
      const pending = result.success && pendingOf(result.data, book.customs)
      // An empty table is not passed on; the dialog stays, and the problem below says why.
      if (pending && !isEmpty(pending)) onFound(pending)
    },
    meta: { tellsFailure: true },
  })
  const found: ImportResult | undefined = read.data
  // A new try clears the last result and this with it. The fields therefore also stay while a key
  // is entered, or they would vanish during the reading.
  const isPrivate = found && !found.success && found.isPrivate
  // A success gives the words for an empty file, since a table with cells has gone to onFound by
  // then.
  const problem = found?.success ? t('import.empty', 'File appears to be empty.') : found?.error
  return (
    <Dialog
      title={t('import.source', 'Import a table')}
      onClose={onClose}
      action={{
        label: t('import.read', 'Read sheet'),
        disabled: !link.trim(),
        loading: read.isPending,
        onClick: () => read.mutate(),
      }}
    >
      <div className="grid gap-5">
        <FileDrop
          label={t('import.file', 'A file from this device')}
          help={t('import.kinds', 'XLSX, XLS, ODS, CSV or TSV')}
          accept={acceptedFiles}
          onFiles={([file]) =>
            file && void importSpreadsheetFile(file, { ...book.customs, locale: i18n.language }, onFound)
          }
        />
        <TextField
          label={t('import.link', 'Or the link to a Google sheet')}
          value={link}
          onChange={setLink}
          problem={read.isPending ? undefined : problem}
          inputMode="url"
        />
        {(isPrivate || key) && (
          <>
            <p className="text-sm text-muted-foreground">
              {t(
                'google.howTo',
                'In Google Sheets, choose Share and let anyone with the link view it. Or enter an API key that may read it.',
              )}
            </p>
            <TextField
              label={t('google.key', 'API key')}
              help={t('google.keyHelp', 'Used for this import and not kept.')}
              value={key}
              onChange={setKey}
              autoComplete="off"
            />
          </>
        )}
      </div>
    </Dialog>
  )
}

/**
 * One cell in one of the sheets is enough to count as not empty.
 */
const isEmpty = (pending: PendingImport) => foundSheets(pending).every(({ cells }) => Object.keys(cells).length === 0)
