import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { useObservable } from '~/shared/editor/observable'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { useFormEditor } from './formEditor'

/** What stands above the fields, while none of them is chosen. */
export function FormInspector() {
  const { t } = useTranslation('forms')
  const { content, change, typing } = useFormEditor()
  const { name, description } = useObservable(content)
  return (
    <div className="grid gap-4 p-4">
      <h2 className="text-sm font-semibold">{t('form.title', 'Form')}</h2>
      <TextField
        {...typing}
        required
        label={t('name', 'Title')}
        value={name}
        onChange={(words) => change(text('forms:steps.name', 'Rename'), { name: words })}
      />
      <Textarea
        {...typing}
        label={t('description', 'Introduction')}
        value={description}
        onChange={(words) => change(text('forms:steps.description', 'Change introduction'), { description: words })}
      />
      <p className="text-xs text-muted-foreground">
        {t('chooseField', 'Choose a field on the page to set what it asks.')}
      </p>
    </div>
  )
}
