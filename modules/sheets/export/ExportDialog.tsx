/*
 * Lets people choose the form and the scope of an export, makes the files and either saves them or
 * passes them to the share sheet of the device. Both buttons run one mutation and differ only in
 * the function that receives the files. If sharing is refused because making them took too long,
 * the files are kept in state, and a second tap sends them without making them again. Otherwise
 * the export is logged and the dialog closes.
 */
import { useMutation } from '@tanstack/react-query'
import { Info, Share2 } from 'lucide-react'
import { useState } from 'react'
import { logFile } from '~/modules/create/services/logEditorAuditEvent'
import { chosenArea } from '~/modules/sheets/book/choose'
import { rangeName } from '~/modules/sheets/model/address'
import { nameOf } from '~/modules/sheets/model/openSheet'
import { writeStored } from '~/modules/sheets/model/storedWorkbook'
import { sheetsInSight } from '~/modules/sheets/model/workbook'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { whileUnderWay } from '~/packages/core/boot/workUnderWay'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBrandSwatches } from '~/shared/brand/brandColors'
import { saveFiles } from '~/shared/files/saveFiles'
import type { ProjectFile } from '~/shared/nav/feature'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { type ExportForm, type ExportScope, makeFiles } from './makeFiles'

/** On a phone a file goes on to another application. */
const canHandOn = () => 'share' in navigator && matchMedia('(pointer: coarse)').matches

/** Answers whether it was: a phone lets a page do this only for some seconds after a tap. */
async function handOn(files: ProjectFile[]): Promise<boolean> {
  // Sharing takes File objects with a name, while the made files may be plain blobs with the name
  // beside them.
  const shared = files.map(({ name, file }) => new File([file], name, { type: file.type }))
  // Where the browser has no canShare, or refuses these files, they are saved instead, and that
  // counts as handed on.
  if (!navigator.canShare?.({ files: shared })) await saveFiles(files)
  else
    try {
      await navigator.share({ files: shared })
    } catch (error) {
      const { name } = error instanceof DOMException ? error : { name: '' }
      // The browser no longer accepts the tap as permission to share. False tells the mutation to
      // keep the files for another tap.
      if (name === 'NotAllowedError') return false
      // Whoever changes their mind needs no error.
      if (name !== 'AbortError') throw error
    }
  // Also reached when somebody closes the share sheet, so the dialog closes then too.
  return true
}

/** Makes files of the workbook, one of its sheets, or what is chosen. */
export function ExportDialog({ name, onClose }: { name: string; onClose: () => void }) {
  const { t, i18n } = useTranslation('sheets')
  const { book, project } = useSheetEditor()
  // The first swatch colours the headings. Until the swatches are loaded the list is empty and the
  // colour undefined.
  const { data: [brand] = [] } = useBrandSwatches(project.workspace_id)
  const area = chosenArea(book)
  const [scope, setScope] = useState<ExportScope>('workbook')
  const [form, setForm] = useState<ExportForm>('xlsx')
  const [includeColHeaders, setLetters] = useState(false)
  const [includeRowNumbers, setNumbers] = useState(false)
  const [exportFormulas, setFormulas] = useState(true)
  const { workbook, calculation, sheetId, customs } = book
  const options = { scope, form, selection: area, includeColHeaders, includeRowNumbers, exportFormulas }
  // Serves as a fingerprint of the choices. Files that were kept under one fingerprint no longer
  // count as ready once an option changes, such as from PDF to CSV, and count again if it is
  // changed back.
  const wanted = JSON.stringify(options)
  /** Files that took too long to be handed on with the same tap. */
  const [made, setMade] = useState<{ wanted: string; files: ProjectFile[] }>()
  const isReady = made?.wanted === wanted
  // A selection lies on the open sheet, so for the notes below it counts like that sheet.
  const sheets = scope === 'workbook' ? workbook.order() : [book.sheet()]
  // Each entry is a text or false, and the filter drops the false ones. Hidden sheets are
  // mentioned only for a whole workbook as PDF or CSV: with five sheets and four in sight, 4 < 5
  // adds the note.
  const leftOut = [
    form === 'xlsx' &&
      sheets.some(({ settings }) => settings.has('pivot')) &&
      t('omitted.pivots', 'pivot tables (their figures stay)'),
    form !== 'xlsx' &&
      scope === 'workbook' &&
      sheetsInSight(workbook).length < sheets.length &&
      t('omitted.hidden', 'hidden sheets'),
  ].filter((thing) => thing !== false)
  // The mutation is given what to do with the files, saveFiles or handOn, so both buttons share
  // its pending state and its failure message.
  const save = useMutation({
    mutationFn: async (finish: (files: ProjectFile[]) => Promise<unknown>) => {
      const make = async () => {
        // Awaited first, as the stored workbook is written with the calculation right after.
        await calculation.settle()
        const stored = writeStored(workbook, calculation, sheetId.get())
        return makeFiles(name, stored, { ...options, customs, brandHeaderColor: brand?.value })
      }
      // Files that are ready skip the making, so the second tap reaches the share sheet while the
      // browser still accepts it.
      const files = isReady ? made.files : await whileUnderWay(make)
      // Only a strict false keeps the dialog open. A finish function that returns nothing counts
      // as done. An error thrown on the way skips the log and the closing too.
      if ((await finish(files)) === false) return setMade({ wanted, files })
      logFile('exported', { id: project.id, name, kind: 'sheet' }, form)
      return onClose()
    },
    meta: { failureTitle: t('export.failed', 'The file could not be created') },
  })
  // The second button is there only where the device can share and has a coarse pointer; elsewhere
  // saving is the one way.
  return (
    <Dialog
      title={t('export.title', 'Export {{name}}', { name })}
      onClose={onClose}
      action={{ label: t('export.button', 'Export'), loading: save.isPending, onClick: () => save.mutate(saveFiles) }}
      footer={
        canHandOn() && (
          <Button icon={Share2} loading={save.isPending} onClick={() => save.mutate(handOn)}>
            {t('export.handOn', 'Send to an app')}
          </Button>
        )
      }
    >
      <div className="grid gap-5">
        <SegmentedRadioGroup
          label={t('export.form', 'File')}
          value={form}
          onChange={setForm}
          options={[
            { value: 'xlsx', label: t('export.xlsx', 'Spreadsheet (XLSX)') },
            { value: 'pdf', label: 'PDF' },
            { value: 'csv', label: 'CSV' },
          ]}
        />
        <RadioGroup
          label={t('export.scope', 'What')}
          value={scope}
          onChange={setScope}
          options={[
            { value: 'workbook', label: t('export.workbook', 'The whole spreadsheet') },
            { value: 'sheet', label: t('export.sheet', 'Only "{{name}}"', { name: nameOf(book.sheet()) }) },
            { value: 'selection', label: t('export.selection', 'Only {{range}}', { range: rangeName(area) }) },
          ]}
        />
        {form !== 'csv' && (
          <div className="grid justify-items-start gap-3">
            {form === 'xlsx' && (
              <Checkbox
                label={t('export.formulas', 'With formulas')}
                help={t('export.formulasHelp', 'Without them only their results are in the file')}
                value={exportFormulas}
                onChange={setFormulas}
              />
            )}
            <Checkbox
              label={t('export.letters', 'Letters above the columns')}
              value={includeColHeaders}
              onChange={setLetters}
            />
            <Checkbox
              label={t('export.numbers', 'Numbers before the rows')}
              value={includeRowNumbers}
              onChange={setNumbers}
            />
          </div>
        )}
        {leftOut.length > 0 && (
          <p className="flex gap-2 text-sm text-muted-foreground">
            <Info size={16} className="mt-0.5 shrink-0" aria-hidden />
            {t('import.leftOut', 'Left out: {{things}}', {
              things: new Intl.ListFormat(i18n.language).format(leftOut),
            })}
          </p>
        )}
        {isReady && (
          <output className="text-sm text-muted-foreground">
            {t('export.ready', 'The file is ready. Tap “Send to an app” once more.')}
          </output>
        )}
      </div>
    </Dialog>
  )
}
