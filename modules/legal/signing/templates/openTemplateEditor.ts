import { openFieldEditor } from '~/modules/legal/signing/editor/envelopeEditor'
import { translations } from '~/packages/core/translations'
import { refusal } from '~/packages/db/backendError'
import { saveAgreementTemplate, type AgreementContent, type AgreementTemplate } from './agreementTemplates'
import { storeTemplateFile } from './importAgreement'

/** An agreement template in the editor of envelopes. Who signs stands there by role. */
export function openTemplateEditor({ id, workspace_id, name: firstName, updated_at, content }: AgreementTemplate) {
  const basis = { id, updated_at }
  let kept: AgreementContent = content
  const keep = async (name: string, next: AgreementContent) => {
    const saved = await saveAgreementTemplate(basis, { name: name.trim() || firstName, content: next })
    if (!saved) {
      const words = translations.t('esignature:templateIsNewer', 'This template was changed in another window')
      throw Object.assign(refusal(words), { hint: 'newer' })
    }
    basis.updated_at = saved
    kept = next
  }
  let latestName = firstName
  return openFieldEditor({
    id,
    format: content.contentFormat,
    content: {
      name: firstName,
      signers: content.signers,
      fields: content.fields,
      html: content.contentHtml,
      isBulk: false,
      recipients: [],
    },
    hasRecipients: true,
    queryKey: ['agreement-templates', 'one', id],
    goOnFrom: (updatedAt) => void (basis.updated_at = updatedAt),
    store: async ({ name, signers, fields, html }) => {
      latestName = name
      await keep(name, { ...kept, signers, fields, contentHtml: html })
    },
    replaceFile: async (file) => {
      const pdfPath = await storeTemplateFile({ id, workspace_id }, file)
      await keep(latestName, { ...kept, pdfPath })
    },
  })
}
