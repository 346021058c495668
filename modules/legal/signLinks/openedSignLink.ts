import { fetchSignLink, saveSignLink, signLinkFolder, type SignLink } from './signLinksData'

/** Whose fields all of them are. */
export const visitorId = 'visitor'

/** A link as the editor of fields opens and stores it: with one signer, who stands for every visitor. */
export function openedSignLink(link: SignLink, visitorName: string) {
  const basis = { id: link.id, updated_at: link.updated_at }
  const goOnFrom = (updatedAt: string) => void (basis.updated_at = updatedAt)
  return {
    id: link.id,
    format: link.content_format,
    content: {
      name: link.name,
      signers: [{ id: visitorId, name: visitorName, email: '', order: 1 }],
      fields: link.fields.map((field) => ({ ...field, signerId: visitorId })),
      html: link.content_html,
      isBulk: false,
      recipients: [],
    },
    hasRecipients: false,
    queryKey: ['signlink', link.id],
    goOnFrom,
    store: async ({ name, fields }: Pick<SignLink, 'name' | 'fields'>, text: { content_html?: string | null }) =>
      goOnFrom(await saveSignLink(basis, { name: name.trim() || link.name, fields, ...text })),
    replaceFile: async (chosen: File) => {
      const { storeFileToSign } = await import('~/modules/legal/signing/sending/prepareDocument')
      const file = new Blob([chosen], { type: 'application/pdf' })
      const pdf_url = await storeFileToSign(signLinkFolder(link), 'document.pdf', file)
      goOnFrom(await saveSignLink(await fetchSignLink(link.id), { pdf_url, pdf_pages: null, content_format: 'pdf' }))
    },
  }
}
