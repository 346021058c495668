import { queryOptions } from '@tanstack/react-query'
import type { ClientSigner } from '~/modules/legal/services/signing/createEnvelope'
import type { EnvelopeField } from '~/packages/core/signing/envelopeFields'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { deleteRow } from '~/shared/records/changeRow'
import { requireChanged } from '~/shared/records/requireChanged'

/** What an agreement template holds: a written text or a file, with who signs and where. */
export type AgreementContent = {
  contentFormat: 'html' | 'pdf'
  contentHtml: string | null
  /** In `agreement-files`. */
  pdfPath?: string | null
  fields: EnvelopeField[]
  signers: ClientSigner[]
}

const table = 'inkvalor_agreement_templates'

/** What the database holds as JSON, in the form in which it was stored. */
export function agreementContentOf(stored: Json): AgreementContent {
  const { contentFormat, contentHtml, pdfPath, fields, signers } = jsonObject(stored) as Partial<AgreementContent>
  return {
    contentFormat: contentFormat === 'pdf' ? 'pdf' : 'html',
    contentHtml: contentHtml ?? null,
    pdfPath: pdfPath ?? null,
    fields: fields ?? [],
    signers: signers ?? [],
  }
}

export const agreementTemplateQuery = (id: string) =>
  queryOptions({
    queryKey: ['agreement-templates', 'one', id],
    queryFn: async ({ signal }) => {
      const found = backendClient.from(table).select('id, workspace_id, name, content, updated_at').eq('id', id)
      const { data } = await found.abortSignal(signal).maybeSingle().throwOnError()
      return data && { ...data, content: agreementContentOf(data.content) }
    },
    enabled: id !== '',
    staleTime: 0,
  })

export type AgreementTemplate = NonNullable<AnswerOf<typeof agreementTemplateQuery>>

type Basis = { id: string; updated_at: string }

/** Keeps a template, as long as nobody has changed it since; answers when that was, and nothing where somebody has. */
export async function saveAgreementTemplate(
  { id, updated_at }: Basis,
  { name, content }: { name: string; content: AgreementContent },
): Promise<string | undefined> {
  const changed = backendClient.from(table).update({ name, content }).eq('id', id).eq('updated_at', updated_at)
  return (await changed.select('updated_at').throwOnError()).data[0]?.updated_at
}

type NewTemplate = { workspaceId: string; id: string; name: string; description: string; content: AgreementContent }

/** The same id makes the same one again. */
export async function createAgreementTemplate({ workspaceId, description, ...row }: NewTemplate): Promise<string> {
  const stored = { ...row, workspace_id: workspaceId, description: description || null, status: 'published' }
  const kept = backendClient.from(table).upsert(stored).select('id')
  requireChanged((await kept.throwOnError()).data)
  return row.id
}

export const deleteAgreementTemplate = (id: string): Promise<void> => deleteRow(table, id)
