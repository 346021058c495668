/*
 * Shows what an import found and asks where it should go. The pending import is turned into
 * sheets, with or without headings; the person picks one to look at and a place, and a single
 * mutation then carries it out. Depending on the place it writes over cells of the open sheet,
 * adds new sheets to the open book, or saves a new workbook and goes there.
 */
import { useMutation } from '@tanstack/react-query'
import { useMemo, useState } from 'react'
import { useNavigate } from 'react-router'
import { logFile } from '~/modules/create/services/logEditorAuditEvent'
import { MAX_ROWS, MAX_COLS, cellKey } from '~/modules/sheets/model/address'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import { Select } from '~/shared/ui/Select'
import { ImportNotes } from './ImportNotes'
import { foundSheets, type PendingImport, withHeadings } from './pendingImport'
import { SheetPreview } from './SheetPreview'
import { bookOf, importAsSheets, importAsWorkbook, importAtCell } from './takeImport'

/**
 * With cell only the sheet in the preview is taken; the other two take all that were found.
 */
type Place = 'workbook' | 'sheets' | 'cell'

/** From so many cells on a workbook of its own opens much quicker than sheets that are written into the open one. */
const many = 50_000

type Props = { pending: PendingImport; onClose: () => void }

/** What was found, its first rows, and where it goes. Nothing is imported before the person has said so. */
export function ImportDialog({ pending, onClose }: Props) {
  const { t } = useTranslation('sheets')
  const navigate = useNavigate()
  const { book, editing, project, isGuest, focusGrid, nameAfter } = useSheetEditor()
  const found = useMemo(() => foundSheets(pending), [pending])
  // One answer serves all sheets, and it starts as yes if at least one seems to have headings.
  // Where hasHeadings is undefined the question does not arise, and the sheet stays as it is.
  const [hasHeadings, setHasHeadings] = useState(() => found.some((one) => one.hasHeadings))
  // Built from the found sheets each time, so that clearing the box brings back the sheet without
  // headings.
  const sheets = useMemo(
    () => found.map((one) => (hasHeadings && one.hasHeadings !== undefined ? withHeadings(one) : one)),
    [found, hasHeadings],
  )
  // Starts at the first sheet that is not hidden. If all are hidden, findIndex gives -1, and the
  // maximum makes that 0.
  const [shown, setShown] = useState(() =>
    Math.max(
      0,
      sheets.findIndex(({ isHidden }) => !isHidden),
    ),
  )
  // Counts only cells that have an entry, across all sheets, and not rows times columns.
  const cellCount = sheets.reduce((sum, { cells }) => sum + Object.keys(cells).length, 0)
  // A pivot sheet takes no cells from outside, though new sheets can still be added beside it.
  const mayWrite = !book.isReadOnly && !book.sheet().settings.has('pivot')
  // Only the first suggestion. With 60,000 cells it is a new workbook, except for guests, who do
  // not have that choice. A single small sheet goes over the cells if the open sheet is still
  // empty; several sheets, or a sheet already in use, lead to new sheets.
  const [place, setPlace] = useState<Place>(() => {
    if (book.isReadOnly || (cellCount > many && !isGuest)) return 'workbook'
    return sheets.length === 1 && mayWrite && book.sheet().cells.size === 0 ? 'cell' : 'sheets'
  })
  // Made once for the life of the dialog, so that a second try after a failure uses the same id
  // again.
  const [id] = useState(() => crypto.randomUUID())
  const sheet = sheets[shown]
  const { active } = book.selection.get()
  const cell = cellKey(active.row, active.col)
  const usualName = t('newSheet', 'Sheet {{number}}', { number: 1 })

  // The result says whether anything was imported. On false the dialog stays open; an error never
  // reaches onSuccess.
  const take = useMutation({
    mutationFn: async () => {
      // What somebody was typing would lie over the cells that come.
      editing.commit()
      if (place === 'cell') return sheet ? importAtCell(book, sheet) : false
      const data = bookOf(sheets, usualName, book.customs)
      if (place === 'sheets') return importAsSheets(book, data)
      // Saving comes before the navigation, since the page that opens looks for this id. If it
      // fails, nothing is logged and the person stays here.
      await importAsWorkbook(id, pending.docBaseName, project, { ...data, currency: book.customs.currency })
      logFile('imported', { id, name: pending.docBaseName, kind: 'sheet' }, 'xlsx')
      void navigate(`/create/sheet?id=${id}`)
      return true
    },
    onSuccess: (isDone) => {
      if (!isDone) return
      // A new workbook was already saved under this name; here it is the open one that may take
      // it.
      if (place !== 'workbook') nameAfter(pending.docBaseName)
      onClose()
      focusGrid()
    },
    meta: { failureTitle: t('i18n.failedToImportFile', 'Failed to import file') },
  })
  const hasSeveral = sheets.length > 1
  // Choosing another sheet changes the preview and also what goes over the cells. The box for
  // headings needs more than one row, as nothing would be left below a single one. For a start at
  // C5 the room is four rows and two columns less than a full sheet.
  return (
    <Dialog
      size="lg"
      title={t('import.title', 'Import {{name}}', { name: pending.fileName })}
      onClose={onClose}
      action={{ label: t('import.action', 'Import'), loading: take.isPending, onClick: () => take.mutate() }}
    >
      <div className="grid gap-5">
        {hasSeveral && (
          <Select
            label={t('import.sheet', '{{count}} sheets were found', { count: sheets.length })}
            options={sheets.map(({ name, rowCount }, at) => ({
              value: String(at),
              label: name || usualName,
              note: t('import.rows', {
                defaultValue_one: '{{count}} row',
                defaultValue_other: '{{count}} rows',
                count: rowCount,
              }),
            }))}
            value={String(shown)}
            onChange={(next) => setShown(Number(next))}
          />
        )}
        {sheet && <SheetPreview sheet={sheet} />}
        {found[shown]?.hasHeadings !== undefined && found[shown].rowCount > 1 && (
          <Checkbox
            label={t('import.headings', 'The first row names the columns')}
            value={hasHeadings}
            onChange={setHasHeadings}
          />
        )}
        <ImportNotes
          sheets={place === 'cell' && sheet ? [sheet] : sheets}
          leftOut={pending.multiSheet?.leftOut ?? []}
          room={place === 'cell' ? { rows: MAX_ROWS - active.row, cols: MAX_COLS - active.col } : undefined}
        />
        <RadioGroup
          label={t('import.place', 'Where does it go?')}
          value={place}
          onChange={setPlace}
          options={[
            ...(isGuest ? [] : [{ value: 'workbook' as const, label: t('import.workbook', 'Into a new spreadsheet') }]),
            ...(book.isReadOnly
              ? []
              : [
                  {
                    value: 'sheets' as const,
                    label: hasSeveral
                      ? t('import.newSheets', 'Into new sheets of this spreadsheet')
                      : t('import.newSheet', 'Into a new sheet of this spreadsheet'),
                  },
                ]),
            ...(mayWrite
              ? [
                  {
                    value: 'cell' as const,
                    label: hasSeveral
                      ? t('import.atCellOf', 'Over the cells from {{cell}} onward, only "{{name}}"', {
                          cell,
                          name: sheet?.name,
                        })
                      : t('import.atCell', 'Over the cells from {{cell}} onward', { cell }),
                  },
                ]
              : []),
          ]}
        />
      </div>
    </Dialog>
  )
}
