import { createContext, useContext } from 'react'
import type { ClientSigner } from '~/modules/legal/services/signing/createEnvelope'
import { clientSigners, saveEnvelope, type WholeEnvelope } from '~/modules/legal/signing/envelopesData'
import type { Recipient } from '~/modules/legal/signing/recipients/parseRecipientsCsv'
import type { EnvelopeField, FieldType } from '~/packages/core/signing/envelopeFields'
import { text, type Text } from '~/packages/core/text'
import { normalizeBackendError } from '~/packages/db/backendError'
import { createObservable } from '~/shared/editor/observable'
import { openRecordEditor } from '~/shared/editor/recordEditor'

/** What can be changed of a draft. */
export type EditedEnvelope = {
  name: string
  signers: ClientSigner[]
  fields: EnvelopeField[]
  html: string | null
  /** Everyone here gets an envelope of their own, in place of the signer without an address. */
  isBulk: boolean
  recipients: Recipient[]
}

const contentOf = (envelope: WholeEnvelope): EditedEnvelope => ({
  name: envelope.name,
  signers: clientSigners(envelope.signers),
  fields: envelope.fields,
  html: envelope.content_html,
  isBulk: envelope.is_bulk_send ?? false,
  recipients: envelope.bulk_recipients,
})

/** Why a draft can no longer be changed here: it is in another state, or newer in another window. */
export type Refusal = 'newer' | 'sent' | 'scheduled' | 'closed'

export const refusalOf = (status: string): Refusal | undefined =>
  status === 'draft' ? undefined : status === 'sent' || status === 'scheduled' ? status : 'closed'

/** One open draft: its content, undo, saving, and what is chosen. */
export function openEnvelopeEditor(opened: WholeEnvelope) {
  const basis = { id: opened.id, workspace_id: opened.workspace_id, updated_at: opened.updated_at }
  const first = contentOf(opened)
  const refusal = createObservable(refusalOf(opened.status))
  const selected = createObservable<string | undefined>(undefined)
  /** The kind of field that goes where the person clicks next. */
  const placing = createObservable<FieldType | undefined>(undefined)
  /** Who gets the next field. */
  const signerId = createObservable(first.signers.find((one) => one.recipientType !== 'cc')?.id)

  /** A long text is only sent again when it has changed. */
  let storedHtml = opened.content_html
  const save = async () => {
    if (refusal.get()) return false
    const { name, signers, fields, html, isBulk, recipients } = content.get()
    const values = { name: name.trim() || opened.name, fields, is_bulk_send: isBulk, bulk_recipients: recipients }
    try {
      const text = html === storedHtml ? {} : { content_html: html }
      basis.updated_at = await saveEnvelope(basis, { ...values, ...text }, signers)
      storedHtml = html
      return true
    } catch (error) {
      const { hint } = normalizeBackendError(error)
      if (hint === 'newer') refusal.set('newer')
      else if (hint && hint !== 'incomplete') refusal.set(refusalOf(hint) ?? 'newer')
      throw error
    }
  }
  const editor = openRecordEditor(first, save)
  const { content } = editor
  const change = (label: Text, values: Partial<EditedEnvelope>) => {
    if (!refusal.get()) editor.change(label, values)
  }

  return {
    ...editor,
    id: opened.id,
    format: opened.content_format,
    /** The stored draft was changed by something else of this window: the next save goes on from there. */
    goOnFrom: (updatedAt: string) => void (basis.updated_at = updatedAt),
    refusal,
    selected,
    placing,
    signerId,
    change,
    addField(
      field: Omit<EnvelopeField, 'id' | 'signerId' | 'required' | 'value' | 'label'>,
      html?: (id: string) => string,
    ) {
      const owner = signerId.get()
      if (!owner) return
      const id = crypto.randomUUID()
      const isRequired = field.type !== 'checkbox' && field.type !== 'attachment'
      const added = { ...field, id, signerId: owner, required: isRequired, value: '', label: '' }
      change(text('esignature:addField', 'Add field'), {
        fields: [...content.get().fields, added],
        ...(html && { html: html(id) }),
      })
      selected.set(id)
      placing.set(undefined)
    },
    changeField(id: string, values: Partial<EnvelopeField>) {
      const fields = content.get().fields.map((field) => (field.id === id ? { ...field, ...values } : field))
      change(text('esignature:changeField', 'Change field'), { fields })
    },
    removeField(id: string) {
      const { fields, html } = content.get()
      const mark = new RegExp(`<span[^>]*data-field="${id}"[^>]*>[^<]*</span>`)
      change(text('esignature:removeField', 'Remove field'), {
        fields: fields.filter((field) => field.id !== id),
        html: html?.replace(mark, '') ?? null,
      })
      if (selected.get() === id) selected.set(undefined)
    },
  }
}

export type EnvelopeEditor = ReturnType<typeof openEnvelopeEditor>

export const EnvelopeEditorContext = createContext<EnvelopeEditor | undefined>(undefined)

export function useEnvelopeEditor(): EnvelopeEditor {
  const editor = useContext(EnvelopeEditorContext)
  if (!editor) throw new Error('This part belongs into the envelope editor')
  return editor
}
