import { Ban, Check, UserCheck } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'

export type OperationState = 'allowed' | 'restricted' | 'disabled'

type Props = { label: string; value: OperationState; onChange: (state: OperationState) => void; disabled?: boolean }

/** Allowed, only once somebody has approved it, or off. */
export function TriStateSelector({ label, value, onChange, disabled }: Props) {
  const { t } = useTranslation('rules')
  return (
    <SegmentedRadioGroup
      hideLabel
      isIconsOnly
      size="sm"
      label={label}
      value={value}
      disabled={disabled}
      options={[
        { value: 'allowed', label: t('states.allowed', 'Allowed'), icon: Check },
        { value: 'restricted', label: t('states.restricted', 'Restricted'), icon: UserCheck },
        { value: 'disabled', label: t('states.disabled', 'Disabled'), icon: Ban },
      ]}
      onChange={onChange}
    />
  )
}
