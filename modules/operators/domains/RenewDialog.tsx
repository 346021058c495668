import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { useDomainRenewal } from './useDomains'

const choices = ['1', '2', '3', '5']

/** Renews a domain for some years. Each opening is one request to the registrar. */
export function RenewDialog({ domain, onClose }: { domain: string; onClose: () => void }) {
  const { t } = useTranslation('admin')
  const [years, setYears] = useState('1')
  const [requestId] = useState(() => crypto.randomUUID())
  const renewal = useDomainRenewal()
  const renew = () => renewal.mutateAsync({ domain, years: Number(years), requestId }).then(onClose, () => {})
  return (
    <Dialog
      size="sm"
      title={t('domains.renewAsk', 'Renew {{domain}}', { domain })}
      text={t('domains.renewText', 'The registrar charges it to the platform.')}
      onClose={onClose}
      action={{ label: t('domains.renew', 'Renew'), onClick: () => void renew(), loading: renewal.isPending }}
    >
      <SegmentedRadioGroup
        label={t('domains.years', 'Years')}
        options={choices.map((value) => ({ value, label: value }))}
        value={years}
        onChange={setYears}
      />
    </Dialog>
  )
}
