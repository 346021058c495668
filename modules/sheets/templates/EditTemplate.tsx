/*
 * Lets the words of a stored template be changed and, if wished, its content be replaced by the
 * open workbook. The form starts from the template, checks the name, and hands everything to the
 * update mutation in one go.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { Switch } from '~/shared/ui/Switch'
import type { SheetTemplate } from './sheetTemplates'
import { TemplateWordsForm } from '~/shared/drawing/templates/TemplateWordsForm'
import { type TemplateDetails, useSheetTemplates } from './useSheetTemplates'

/** Changes what is said of a template, and what it holds. */
export function EditTemplate({ template, onClose }: { template: SheetTemplate; onClose: () => void }) {
  const { t } = useTranslation('sheets')
  const { update } = useSheetTemplates()
  const [replaces, setReplaces] = useState(false)
  const { name, description, category, tags, status } = template
  // The text fields need strings, so null becomes an empty one. The status turns into a switch
  // that is on only for a published template.
  const first: TemplateDetails = {
    name,
    description: description ?? '',
    category: category ?? '',
    tags,
    publish: status === 'published',
  }
  // A rule gives false when all is well and the message otherwise. A name of spaces counts as
  // missing.
  const form = useForm(first, (values) => ({
    name: !values.name.trim() && t('sheetTemplates.save.needsName', 'Template needs a name'),
  }))
  const keep = () => {
    // The dialog closes only on success, so a failed update leaves the typed words in place.
    if (form.check()) update.mutate({ template, details: form.values, replaces }, { onSuccess: onClose })
  }
  return (
    <Dialog
      title={t('sheetTemplates.editTitle', 'Edit template')}
      onClose={onClose}
      action={{ label: t('common:saveChanges', 'Save changes'), loading: update.isPending, onClick: keep }}
    >
      <div className="grid gap-4">
        <TemplateWordsForm form={form} isForAll={template.isForAll} />
        <Switch
          label={t('sheetTemplates.replace', 'Replace its content with the open spreadsheet')}
          help={t('sheetTemplates.replaceHelp', 'Spreadsheets that were made from it stay as they are')}
          value={replaces}
          onChange={setReplaces}
        />
      </div>
    </Dialog>
  )
}
