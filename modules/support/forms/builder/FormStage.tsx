import { MousePointerClick, RotateCcw } from 'lucide-react'
import { useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { previewProblem } from '~/packages/core/forms/checkField'
import type { ContactFormField, FormContent } from '~/packages/core/forms/contactForm'
import { FileEntry } from '~/modules/support/forms/page/FileEntry'
import { FormInput } from '~/modules/support/forms/page/FormInput'
import { FormThanks, FormView } from '~/modules/support/forms/page/FormView'
import type { FormAttachment, FormValue } from '~/modules/support/forms/page/publicForm'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { EmptyState } from '~/shared/ui/EmptyState'
import { useFormEditor } from './formEditor'

/** The true page of the form. A click on a field chooses it. */
export function FormStage({ onChoose }: { onChoose: () => void }) {
  const { t } = useTranslation('forms')
  const { content, selected } = useFormEditor()
  const form = useObservable(content)
  const chosen = useObservable(selected)
  if (form.fields.length === 0) {
    return (
      <EmptyState
        icon={MousePointerClick}
        title={t('noFields', 'This form asks nothing yet')}
        text={t('noFieldsText', 'Add fields from the list at the side')}
      />
    )
  }
  return (
    <FormView form={form} onSubmit={() => undefined}>
      {(field) => (
        <div
          className={classes(
            'relative rounded-sm',
            field.id === chosen && 'outline-2 outline-offset-4 outline-primary',
          )}
        >
          <div inert>
            <Field field={field} form={form} value={field.defaultValue} />
          </div>
          <button
            type="button"
            aria-label={t('editField', 'Edit {{field}}', { field: field.label })}
            aria-pressed={field.id === chosen}
            onClick={() => {
              selected.set(field.id)
              onChoose()
            }}
            className="absolute -inset-1 rounded-sm hover:outline-1 hover:outline-primary/50"
          />
        </div>
      )}
    </FormView>
  )
}

type FieldProps = {
  field: ContactFormField
  form: FormContent
  value: FormValue
  problem?: string
  onChange?: (value: FormValue | ((before: FormAttachment[]) => FormAttachment[])) => void
}

const keepHere = async (file: File): Promise<FormAttachment> => ({
  storage_key: crypto.randomUUID(),
  filename: file.name,
})

function Field({ field, form, value, problem, onChange = () => undefined }: FieldProps) {
  const common = { field, settings: form.settings, problem }
  if (field.type !== 'file')
    return <FormInput {...common} value={Array.isArray(value) ? '' : value} onChange={onChange} />
  const attachments = Array.isArray(value) ? value : []
  return <FileEntry {...common} attachments={attachments} onAttachments={onChange} send={keepHere} />
}

/** Lets somebody fill the form in as a visitor would. Nothing is sent. */
export function FormTrial() {
  const { t } = useTranslation('forms')
  const form = useObservable(useFormEditor().content)
  const [values, setValues] = useState<Record<string, FormValue>>({})
  const [problems, setProblems] = useState<Record<string, string | undefined>>({})
  const [isSubmitted, setSubmitted] = useState(false)
  const stage = useRef<HTMLDivElement>(null)
  const valueOf = (field: ContactFormField) => values[field.key] ?? (field.type === 'file' ? [] : field.defaultValue)
  const submit = () => {
    const found = form.fields.flatMap((field) => {
      const value = valueOf(field)
      const problem = field.type !== 'hidden' && previewProblem(field, Array.isArray(value) ? value.length > 0 : value)
      return problem ? [[field.key, problem]] : []
    })
    setProblems(Object.fromEntries(found))
    setSubmitted(found.length === 0)
    requestAnimationFrame(() => stage.current?.querySelector<HTMLElement>('[aria-invalid="true"]')?.focus())
  }
  if (isSubmitted) {
    return (
      <div className="grid justify-items-center gap-6">
        <FormThanks form={form} />
        <Button
          icon={RotateCcw}
          onClick={() => {
            setValues({})
            setSubmitted(false)
          }}
        >
          {t('tryAgain', 'Try again')}
        </Button>
      </div>
    )
  }
  return (
    <div ref={stage}>
      <FormView form={form} onSubmit={submit}>
        {(field) => (
          <Field
            field={field}
            form={form}
            value={valueOf(field)}
            problem={problems[field.key]}
            onChange={(value) => {
              setValues((before) => {
                const old = before[field.key]
                const next = typeof value === 'function' ? value(Array.isArray(old) ? old : []) : value
                return { ...before, [field.key]: next }
              })
              setProblems((before) => ({ ...before, [field.key]: undefined }))
            }}
          />
        )}
      </FormView>
    </div>
  )
}
