import { createContext, useContext } from 'react'
import type { ClientSigner } from '~/modules/legal/services/signing/createEnvelope'
import { clientSigners, fetchEnvelope, saveEnvelope, type WholeEnvelope } from '~/modules/legal/signing/envelopesData'
import type { Recipient } from '~/modules/legal/signing/recipients/parseRecipientsCsv'
import type { EnvelopeField, FieldType } from '~/packages/core/signing/envelopeFields'
import { text, type Text } from '~/packages/core/text'
import { normalizeBackendError } from '~/packages/db/backendError'
import { createObservable } from '~/shared/editor/observable'
import { openRecordEditor } from '~/shared/editor/recordEditor'
import { withoutPlace, withPlaces } from './placeMark'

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

/** What is open, and how it is kept: an envelope, or whatever else people sign. */
export type OpenedFields = {
  id: string
  format: 'html' | 'pdf'
  content: EditedEnvelope
  refusal?: Refusal
  /** Off where everybody who opens it fills in the same fields. */
  hasRecipients: boolean
  /** What the page reads it by. */
  queryKey: string[]
  /** Stores it; a long text only where it has changed. */
  store: (content: EditedEnvelope, text: { content_html?: string | null }) => Promise<void>
  /** Puts another PDF file in place of the present one. */
  replaceFile: (file: File) => Promise<void>
  /** It was changed by something else of this window: the next time it is stored from there. */
  goOnFrom: (updatedAt: string) => void
}

function openedEnvelope(opened: WholeEnvelope): OpenedFields {
  const basis = { id: opened.id, workspace_id: opened.workspace_id, updated_at: opened.updated_at }
  const goOnFrom = (updatedAt: string) => void (basis.updated_at = updatedAt)
  return {
    id: opened.id,
    format: opened.content_format,
    content: contentOf(opened),
    refusal: refusalOf(opened.status),
    hasRecipients: true,
    queryKey: ['envelopes', 'one', opened.id],
    goOnFrom,
    store: async ({ name, signers, fields, isBulk, recipients }, text) => {
      const values = { name: name.trim() || opened.name, fields, is_bulk_send: isBulk, bulk_recipients: recipients }
      goOnFrom(await saveEnvelope(basis, { ...values, ...text }, signers))
    },
    replaceFile: async (file) => {
      const { setPdf } = await import('~/modules/legal/signing/startEnvelope')
      goOnFrom((await setPdf(await fetchEnvelope(opened.id), file)).updated_at)
    },
  }
}

export const openEnvelopeEditor = (opened: WholeEnvelope) => openFieldEditor(openedEnvelope(opened))

/** One open document with its fields: its content, undo, saving, and what is chosen. */
export function openFieldEditor(opened: OpenedFields) {
  const first = opened.content
  const refusal = createObservable(opened.refusal)
  const selected = createObservable<string | undefined>(undefined)
  /** The kind of field that goes where the person clicks next. */
  const placing = createObservable<FieldType | undefined>(undefined)
  /** Who gets the next field. */
  const signerId = createObservable(first.signers.find((one) => one.recipientType !== 'cc')?.id)

  let storedHtml = first.html
  const save = async () => {
    if (refusal.get()) return false
    const now = content.get()
    try {
      await opened.store(now, now.html === storedHtml ? {} : { content_html: now.html })
      storedHtml = now.html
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

  // Marks were once lost while others were placed.
  const lost = opened.format === 'html' ? withoutPlace(first.fields, first.html) : []
  if (lost.length > 0) change(text('esignature:moveField', 'Move field'), { html: withPlaces(first.html, lost) })

  return {
    ...editor,
    id: opened.id,
    format: opened.format,
    queryKey: opened.queryKey,
    hasRecipients: opened.hasRecipients,
    goOnFrom: opened.goOnFrom,
    replaceFile: opened.replaceFile,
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

export type EnvelopeEditor = ReturnType<typeof openFieldEditor>

export const EnvelopeEditorContext = createContext<EnvelopeEditor | undefined>(undefined)

export function useEnvelopeEditor(): EnvelopeEditor {
  const editor = useContext(EnvelopeEditorContext)
  if (!editor) throw new Error('This part belongs into the envelope editor')
  return editor
}
