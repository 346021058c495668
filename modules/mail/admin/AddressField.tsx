import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'

type Props = {
  local: { value: string; onChange: (value: string) => void; problem?: string }
  domain: string | undefined
  domains: string[]
  onDomain: (domain: string) => void
}

/** An address of the company: what stands before the @, and one of its domains. */
export function AddressField({ local, domain, domains, onDomain }: Props) {
  const { t } = useTranslation('comms')
  return (
    <div className="grid grid-cols-2 items-start gap-2">
      <TextField {...local} label={t('address', 'Address')} autoCapitalize="none" required />
      <Select
        label={t('domain', 'Domain')}
        value={domain ?? null}
        onChange={onDomain}
        options={domains.map((one) => ({ value: one, label: `@${one}` }))}
      />
    </div>
  )
}
