import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ShareCertificate } from '~/modules/legal/equity/equityData'
import { useShareFormat } from '~/modules/legal/equity/useEquity'
import { CertificateStatusBadge } from './CertificateStatusBadge'
import { SaveCertificate } from './SaveCertificate'
import { StoredDocumentButton } from './StoredDocumentButton'

type Props = {
  certificate: ShareCertificate
  /** What can be done with it. */
  children?: ReactNode
}

export function CertificateRow({ certificate, children }: Props) {
  const { t } = useTranslation('equity')
  const { count } = useShareFormat()
  const { certificate_number, class_name, shares, status, file_path } = certificate
  const name = [certificate_number, class_name].filter(Boolean).join(' · ')
  return (
    <li className="flex items-center gap-3 py-2 text-sm">
      <span className="min-w-0 flex-1">
        <span className="block truncate">{name}</span>
        <span className="tnum block text-xs text-muted-foreground">
          {t('certificate.shares', '{{shares}} shares', { shares: count(shares) })}
        </span>
      </span>
      <CertificateStatusBadge status={status} />
      <StoredDocumentButton path={file_path} label={t('certificate.open', 'Open {{name}}', { name })} />
      {status === 'issued' && !file_path && <SaveCertificate certificate={certificate} />}
      {children}
    </li>
  )
}
