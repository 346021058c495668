import { createContext, useContext } from 'react'
import type { ContactFormField, FormContent, FormFieldType, FormStyling } from '~/packages/core/forms/contactForm'
import { text, type Text } from '~/packages/core/text'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { createObservable } from '~/shared/editor/observable'
import { changedValues, openRecordEditor } from '~/shared/editor/recordEditor'
import { contentOf, newField, type ContactForm } from '~/modules/support/forms/forms'

export type Recipient = { type: string; value: string }

/** What can be changed of a form: what visitors see once it is published, and what happens with their answers. */
export type EditedForm = FormContent & {
  create_contact: boolean
  default_status: string
  default_source: string
  notification_recipients: Recipient[]
}

const editedOf = (form: ContactForm): EditedForm => ({
  ...contentOf(form),
  create_contact: form.create_contact,
  default_status: form.default_status ?? '',
  default_source: form.default_source ?? '',
  notification_recipients: Array.isArray(form.notification_recipients)
    ? form.notification_recipients.map((one) => {
        const { type, value } = jsonObject(one)
        return { type: jsonText(type), value: jsonText(value) }
      })
    : [],
})

/** Only what was changed is written. Where somebody else has changed the form since, nothing is. */
async function store(id: string, basis: string, values: Partial<EditedForm>): Promise<string | undefined> {
  const { data } = await backendClient
    .from('hub_contact_forms')
    .update(values)
    .eq('id', id)
    .eq('updated_at', basis)
    .select('updated_at')
    .throwOnError()
  return data[0]?.updated_at
}

/** One open form: its content, undo, saving, and the chosen field. */
export function openFormEditor(opened: ContactForm) {
  const basis = { stored: editedOf(opened), updatedAt: opened.updated_at }
  const selected = createObservable<string | undefined>(undefined)
  const isOutdated = createObservable(false)
  const save = async () => {
    if (isOutdated.get()) return false
    const now = content.get()
    const values = changedValues(basis.stored, { ...now, name: now.name.trim() || basis.stored.name })
    if (!values) return true
    const updatedAt = await store(opened.id, basis.updatedAt, values)
    if (!updatedAt) {
      isOutdated.set(true)
      return false
    }
    basis.updatedAt = updatedAt
    basis.stored = now
    return true
  }
  const editor = openRecordEditor(basis.stored, save)
  const { content, change } = editor
  const changeFields = (label: Text, change_: (fields: ContactFormField[]) => ContactFormField[]) =>
    change(label, { fields: change_(content.get().fields) })

  return {
    ...editor,
    id: opened.id,
    selected,
    isOutdated,
    /** Publishing changes the stored row, too: the next save goes on from there. */
    goOnFrom: (updatedAt: string) => void (basis.updatedAt = updatedAt),
    /** False where a form has as many fields of the type as it may. */
    addField(type: FormFieldType): boolean {
      const field = newField(type, content.get().fields)
      if (!field) return false
      changeFields(text('forms:steps.add', 'Add field'), (fields) => {
        const place = fields.findIndex(({ id }) => id === selected.get())
        return fields.toSpliced(place < 0 ? fields.length : place + 1, 0, field)
      })
      selected.set(field.id)
      return true
    },
    changeField: (id: string, values: Partial<ContactFormField>) =>
      changeFields(text('forms:steps.change', 'Change field'), (fields) =>
        fields.map((field) => (field.id === id ? { ...field, ...values } : field)),
      ),
    removeField(id: string) {
      changeFields(text('forms:steps.remove', 'Remove field'), (fields) => fields.filter((field) => field.id !== id))
      if (selected.get() === id) selected.set(undefined)
    },
    moveField: (id: string, place: number) =>
      changeFields(text('forms:steps.move', 'Move field'), (fields) => {
        const field = fields.find((one) => one.id === id)
        const others = fields.filter((one) => one.id !== id)
        return field && place >= 0 && place <= others.length ? others.toSpliced(place, 0, field) : fields
      }),
    changeStyle(changes: Record<string, string | undefined>) {
      const merged = Object.entries({ ...content.get().styling, ...changes })
      const styling: FormStyling = Object.fromEntries(merged.flatMap(([name, value]) => (value ? [[name, value]] : [])))
      change(text('forms:steps.style', 'Change style'), { styling })
    },
    changeSettings: (settings: Partial<FormContent['settings']>) =>
      change(text('forms:steps.settings', 'Change settings'), { settings: { ...content.get().settings, ...settings } }),
  }
}

export type FormEditor = ReturnType<typeof openFormEditor>

export const FormEditorContext = createContext<FormEditor | undefined>(undefined)

export function useFormEditor(): FormEditor {
  const editor = useContext(FormEditorContext)
  if (!editor) throw new Error('This part belongs into the form builder')
  return editor
}
