import { useQuery } from '@tanstack/react-query'
import { Plus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { certificateStates, type CertificateState } from '~/modules/legal/equity/equity'
import { certificatesQuery, certifiedQuery, type HolderRecord } from '~/modules/legal/equity/equityData'
import { useEquityRights } from '~/modules/legal/equity/useEquity'
import { useCertificateChanges } from '~/modules/legal/equity/useEquityRecords'
import { CertificateDialog } from './CertificateDialog'
import { CertificateRow } from './CertificateRow'
import { OverstatedCertificates } from './OverstatedCertificates'

const states = Object.keys(certificateStates) as CertificateState[]

/** The certificates of a holder, to which whoever manages the register adds. */
export function Certificates({ holder }: { holder: HolderRecord }) {
  const { t } = useTranslation('equity')
  const { canEdit } = useEquityRights()
  const { change } = useCertificateChanges()
  const [isAdding, setAdding] = useState(false)
  const { data: certificates = [], isSuccess } = useQuery(certificatesQuery(holder.id))
  const certified = useQuery(certifiedQuery(holder.id)).data
  const freeOf = (classId: string | null) => {
    const known = certified?.find(({ share_class_id }) => share_class_id === classId)
    return known ? Math.max(known.held - known.certified, 0) : 0
  }
  if (certificates.length === 0 && !canEdit) return null
  return (
    <section aria-labelledby="holder-certificates">
      <div className="flex items-center justify-between gap-3">
        <h2 id="holder-certificates" className="text-sm font-semibold">
          {t('certificates', 'Certificates')}
        </h2>
        {canEdit && (
          <Button size="sm" icon={Plus} onClick={() => setAdding(true)}>
            {t('certificate.add', 'Add certificate')}
          </Button>
        )}
      </div>
      {isSuccess && certificates.length === 0 && (
        <p className="mt-2 text-sm text-muted-foreground">{t('certificate.none', 'No certificates')}</p>
      )}
      {canEdit && certified && <OverstatedCertificates holder={holder} certified={certified} />}
      <ul className="divide-y">
        {certificates.map((certificate) => (
          <CertificateRow key={certificate.id} certificate={certificate}>
            {canEdit && (
              <MoreMenu
                name={certificate.certificate_number ?? certificate.class_name ?? ''}
                entries={states
                  .filter((state) => state !== certificate.status)
                  .map((status) => {
                    const { label, icon } = certificateStates[status]
                    return {
                      label: t(label.key, label.english),
                      icon,
                      onSelect: () => change.mutate({ changes: [{ id: certificate.id, status }] }),
                    }
                  })}
              />
            )}
          </CertificateRow>
        ))}
      </ul>
      {isAdding && certified && <CertificateDialog holder={holder} freeOf={freeOf} onClose={() => setAdding(false)} />}
    </section>
  )
}
