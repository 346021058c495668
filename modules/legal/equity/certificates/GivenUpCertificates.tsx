import { useQuery } from '@tanstack/react-query'
import { comma } from '~/packages/core/languages/comma'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { surplusQuery } from '~/modules/legal/equity/equityData'
import { useShareFormat } from '~/modules/legal/equity/useEquity'
import { Checkbox } from '~/shared/ui/Checkbox'
import { TextField } from '~/shared/ui/TextField'
import { useSettled } from '~/shared/ui/useSettled'

type Rest = { certifies_rest: boolean; rest_certificate_number: string }
type Props = {
  holderId: string
  classId: string
  /** How many shares go away. */
  given: number
  value: Rest
  onChange: (change: Partial<Rest>) => void
}

/** The certificates that say too much once these shares are given away, and the offer of one for what is kept. */
export function GivenUpCertificates({ holderId, classId, given, value, onChange }: Props) {
  const { t } = useTranslation('equity')
  const { count } = useShareFormat()
  const surplus = useQuery(surplusQuery(holderId, classId, Number(useSettled(String(given))))).data ?? []
  const rest = surplus[0]?.rest ?? 0
  if (surplus.length === 0) return null
  const names = surplus.map(({ certificate_number, shares }) => certificate_number ?? count(shares)).join(comma())
  return (
    <div role="note" className="grid gap-2 rounded-md bg-amber-soft px-3 py-2 text-sm sm:col-span-2">
      <p className="text-amber-text">
        {t('certificate.givenUp', {
          count: surplus.length,
          names,
          defaultValue_one: 'This certificate says more than is left then, and is cancelled: {{names}}',
          defaultValue_other: 'These certificates say more than is left then, and are cancelled: {{names}}',
        })}
      </p>
      {rest > 0 && (
        <Checkbox
          label={t('certificate.forRest', 'Issue a certificate for the remaining {{shares}}', { shares: count(rest) })}
          value={value.certifies_rest}
          onChange={(certifies_rest) => onChange({ certifies_rest })}
        />
      )}
      {rest > 0 && value.certifies_rest && (
        <TextField
          label={t('certificate.restNumber', 'Number of the new certificate')}
          value={value.rest_certificate_number}
          onChange={(rest_certificate_number) => onChange({ rest_certificate_number })}
        />
      )}
    </div>
  )
}
