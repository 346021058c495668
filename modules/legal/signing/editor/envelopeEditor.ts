import { createContext, useContext } from 'react'
import type { ClientSigner } from '~/modules/legal/services/signing/createEnvelope'
import { clientSigners, saveEnvelope, type WholeEnvelope } from '~/modules/legal/signing/envelopesData'
import type { Recipient } from '~/modules/legal/signing/recipients/parseRecipientsCsv'
import type { EnvelopeField, FieldType } from '~/packages/core/signing/envelopeFields'
import { text, type Text } from '~/packages/core/text'
import { normalizeBackendError } from '~/packages/db/backendError'
import { createDocumentStore } from '~/shared/editor/documentStore'
import { createStepHistory } from '~/shared/editor/history/stepHistory'
import { createObservable } from '~/shared/editor/observable'
import { createPersistence } from '~/shared/editor/saving/persistence'
import { createSaveDocument } from '~/shared/editor/saving/saveDocument'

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

function changesBetween(from: EditedEnvelope, to: EditedEnvelope): Partial<EditedEnvelope>[] {
  const changed = Object.entries(to).filter(([key, value]) => value !== from[key as keyof EditedEnvelope])
  return changed.length > 0 ? [Object.fromEntries(changed)] : []
}

/** Why a draft can no longer be changed here: it is in another state, or newer in another window. */
export type Refusal = 'newer' | 'sent' | 'scheduled' | 'closed'

export const refusalOf = (status: string): Refusal | undefined =>
  status === 'draft' ? undefined : status === 'sent' || status === 'scheduled' ? status : 'closed'

/** One open draft: its content, undo, saving, and what is chosen. */
export function openEnvelopeEditor(opened: WholeEnvelope) {
  const basis = { id: opened.id, workspace_id: opened.workspace_id, updated_at: opened.updated_at }
  const store = createDocumentStore<EditedEnvelope, Partial<EditedEnvelope>>(contentOf(opened), {
    reduce: (content, changes) => changes.reduce<EditedEnvelope>((all, change) => ({ ...all, ...change }), content),
  })
  const history = createStepHistory(store, { between: changesBetween })
  const persistence = createPersistence()
  const refusal = createObservable(refusalOf(opened.status))
  const selected = createObservable<string | undefined>(undefined)
  /** The kind of field that goes where the person clicks next. */
  const placing = createObservable<FieldType | undefined>(undefined)
  /** Who gets the next field. */
  const signerId = createObservable(store.content.get().signers.find((one) => one.recipientType !== 'cc')?.id)
  store.onChange(() => persistence.markDirty())

  /** A long text is only sent again when it has changed. */
  let storedHtml = opened.content_html
  const saveDocument = createSaveDocument({
    persistence,
    commitInteraction: () => undefined,
    performSave: async () => {
      if (refusal.get()) return false
      const { name, signers, fields, html, isBulk, recipients } = store.content.get()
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
    },
  })
  const change = (label: Text, values: Partial<EditedEnvelope>) => {
    if (!refusal.get()) store.applyChange({ label, actions: [values] }, 'person')
  }
  const { content } = store

  return {
    id: opened.id,
    format: opened.content_format,
    /** The stored draft was changed by something else of this window: the next save goes on from there. */
    goOnFrom: (updatedAt: string) => void (basis.updated_at = updatedAt),
    content,
    history,
    persistence,
    saveDocument,
    refusal,
    selected,
    placing,
    signerId,
    change,
    /** For a text field: all that is typed until it is left can be taken back in one step. */
    typing: { onFocus: history.suppressHistory, onBlur: history.resumeHistory },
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
