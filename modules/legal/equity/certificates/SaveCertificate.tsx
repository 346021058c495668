import { useMutation } from '@tanstack/react-query'
import { Download } from 'lucide-react'
import { textsHere } from '~/packages/core/languages/loadLanguage'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { mapCompanyEntityToDetails } from '~/packages/core/workspace/companyDetails'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { ShareCertificate } from '~/modules/legal/equity/equityData'
import { letterOfPaper } from '~/modules/legal/equity/papers/papersData'
import { useEntityBranding } from '~/shared/companies/useEntityBranding'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { IconButton } from '~/shared/ui/IconButton'

/** Writes a certificate for which nobody has brought a file. */
export function SaveCertificate({ certificate }: { certificate: ShareCertificate }) {
  const { t } = useTranslation('equity')
  const workspaceId = useWorkspaceId()
  const { resolveForEntity } = useEntityBranding()
  const write = useMutation({
    mutationFn: async () => {
      const { entity, branding } = resolveForEntity(certificate.entity_id)
      const [{ writeCertificate }, letter] = await Promise.all([
        import('./writeCertificate'),
        letterOfPaper(workspaceId, {}),
      ])
      await Promise.all(['audit', 'equity'].map((namespace) => textsHere(letter.language, namespace)))
      // What it is taxed by says nothing about its shares.
      const company = { ...mapCompanyEntityToDetails(entity ?? {}), vat_number: '' }
      const file = await writeCertificate(certificate, { branding, company }, letter)
      await saveBlobToDevice(file, `${certificate.certificate_number ?? certificate.holder_name ?? ''}.pdf`)
    },
    meta: { failureTitle: t('i18n.couldNotOpenDocument', 'Could not open document') },
  })
  return (
    <IconButton
      icon={Download}
      label={t('paper.download', 'Download')}
      loading={write.isPending}
      onClick={() => write.mutate()}
    />
  )
}
