import { visitorId } from './openedSignLink'
import { signLinkEditorAddress } from './signLinks'
import { createSignLink, signLinkFolder } from './signLinksData'

type Chosen = { file: File } | { documentId: string } | { template: { id: string; name: string } }

/** Makes a link with a document, and answers where its fields are placed. The same id makes the same link again. */
export async function startSignLink(
  start: { workspaceId: string; id: string },
  chosen: Chosen,
): Promise<string | undefined> {
  const { id, workspaceId: workspace_id } = start
  const folder = signLinkFolder({ id, workspace_id })
  const [{ fileToSign, readAgreementTemplate, readWrittenDocument }, { storeFileToSign }] = await Promise.all([
    import('~/modules/legal/signing/startEnvelope'),
    import('~/modules/legal/signing/sending/prepareDocument'),
  ])
  if ('file' in chosen) {
    const file = await fileToSign(chosen.file)
    if (!file) return undefined
    const name = file.name.replace(/\.pdf$/i, '')
    const content = new Blob([file], { type: 'application/pdf' })
    const pdf_url = await storeFileToSign(folder, 'document.pdf', content)
    await createSignLink({ id, workspace_id, name, content_format: 'pdf', pdf_url })
  } else if ('documentId' in chosen) {
    const { name, contentHtml, styling } = await readWrittenDocument(chosen.documentId)
    await createSignLink({ id, workspace_id, name, content_format: 'html', content_html: contentHtml, styling })
  } else {
    // Of a template for several people a visitor is the first one.
    const { contentHtml, contentFormat, file, fields, signers } = await readAgreementTemplate(chosen.template.id)
    const own = fields.filter(({ signerId }) => !signers[0] || signerId === signers[0].id)
    await createSignLink({
      id,
      workspace_id,
      name: chosen.template.name,
      content_format: contentFormat,
      content_html: contentHtml,
      pdf_url: file && (await storeFileToSign(folder, 'document.pdf', new Blob([file], { type: 'application/pdf' }))),
      fields: own.map((field) => ({ ...field, signerId: visitorId })),
    })
  }
  return signLinkEditorAddress(id)
}
