/*
 * Lays out the fields for a template's name, description, category, tags and whether colleagues
 * can use it. It keeps no state: each field takes its props from the form of the caller, who also
 * does the checking and saving.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { useForm } from '~/shared/records/useForm'
import { Switch } from '~/shared/ui/Switch'
import { TagInput } from '~/shared/ui/TagInput'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import type { TemplateDetails } from './useSheetTemplates'

/**
 * Taken from useForm itself with the details filled in, so the type follows when the hook changes.
 */
type Form = ReturnType<typeof useForm<TemplateDetails>>

/** What can be said of a template. */
export function TemplateForm({ form }: { form: Form }) {
  const { t } = useTranslation('sheets')
  return (
    <div className="grid gap-4">
      <TextField {...form.field('name')} label={t('sheetTemplates.name', 'Name')} required maxLength={200} />
      <Textarea {...form.field('description')} label={t('sheetTemplates.description', 'Description')} rows={2} />
      <TextField {...form.field('category')} label={t('sheetTemplates.category', 'Category')} maxLength={200} />
      <TagInput {...form.field('tags')} label={t('sheetTemplates.tags', 'Tags')} />
      <Switch
        {...form.field('publish')}
        label={t('sheetTemplates.publish', 'Colleagues can use it')}
        help={t('sheetTemplates.publishHelp', 'Until then it is a draft that only you see')}
      />
    </div>
  )
}
