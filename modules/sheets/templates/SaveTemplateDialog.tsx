/*
 * Asks for the words of a new template and saves the open workbook under them. Pressing save first
 * checks the form, then that there is a workspace and at least one sheet, and only then starts the
 * mutation. A refusal is told in a toast and leaves the dialog open, while success closes it and
 * offers the way to the gallery.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { Switch } from '~/shared/ui/Switch'
import { closeToast, showToast } from '~/shared/ui/showToast'
import { runsCatalogueQuery } from './sheetTemplates'
import { TemplateWordsForm } from '~/shared/drawing/templates/TemplateWordsForm'
import { type TemplateDetails, useSheetTemplates } from './useSheetTemplates'

/**
 * The refusals share one id, by which a later success can take the message away.
 */
const refused = 'sheet-template-refused'

/** Makes a template of the open workbook, which itself stays as it is. */
export function SaveTemplateDialog({ name, onClose }: { name: string; onClose: () => void }) {
  const { t } = useTranslation('sheets')
  const { book, project, dialog } = useSheetEditor()
  const { save } = useSheetTemplates()
  // Until this has answered, the switch for every workspace is not drawn.
  const { data: runsCatalogue } = useQuery(runsCatalogueQuery)
  // Made once for each opening of the dialog, so saving again after a failure sends the same id.
  const [id] = useState(() => crypto.randomUUID())
  // isForAll is missing at first, which is why the switch compares it with true.
  const first: TemplateDetails = { name, description: '', category: '', tags: [], publish: true }
  const form = useForm(first, (values) => ({
    name: !values.name.trim() && t('sheetTemplates.save.needsName', 'Template needs a name'),
  }))
  const refuse = (title: string, text?: string) => showToast({ id: refused, kind: 'error', title, text })
  const keep = () => {
    if (!form.check()) return undefined
    if (!project.workspace_id)
      return refuse(
        t('sheetTemplates.save.noWorkspace', 'No workspace selected'),
        t('sheetTemplates.save.switchWorkspace', 'Switch to a workspace before saving the template.'),
      )
    if (book.workbook.order().length === 0)
      return refuse(t('sheetTemplates.save.emptyWorkbook', 'Nothing to save as a template'))
    const details = form.values
    return save.mutate(
      { id, details },
      {
        // An earlier refusal is closed before the good news is shown, so the two do not stand side
        // by side.
        onSuccess: () => {
          onClose()
          closeToast(refused)
          showToast({
            title: t('sheetTemplates.saved', 'Template saved'),
            action: {
              label: t('sheetTemplates.show', 'Show templates'),
              onClick: () => dialog.set({ kind: 'templates' }),
            },
          })
        },
      },
    )
  }
  return (
    <Dialog
      title={t('sheetTemplates.saveAs', 'Save as template')}
      text={t('sheetTemplates.saveText', 'With all sheets as they are now.')}
      onClose={onClose}
      action={{ label: t('sheetTemplates.saveAction', 'Save template'), loading: save.isPending, onClick: keep }}
    >
      <TemplateWordsForm form={form} isForAll={form.values.isForAll} />
      {runsCatalogue && (
        <div className="mt-4">
          <Switch
            label={t('sheetTemplates.forAll', 'For every workspace')}
            help={t('sheetTemplates.forAllHelp', 'Adds it to the catalog')}
            value={form.values.isForAll === true}
            onChange={(isForAll) => form.change({ isForAll })}
          />
        </div>
      )}
    </Dialog>
  )
}
