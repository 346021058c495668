/*
 * Draws the controlled text field for the address of a site, with a button that takes over a
 * proposal when there is one. It keeps no state: typed text goes through plainAddress before
 * onChange, the parent hands the result back as value, and the parent's useAddress answer supplies
 * problem, isFree and proposal.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { Button } from '~/shared/ui/Button'
import { TextField } from '~/shared/ui/TextField'
import { addressOfSite } from './sitesData'
import { plainAddress, type useAddress } from './useAddress'

type Props = {
  value: string
  onChange: (address: string) => void
  answer: ReturnType<typeof useAddress>
  /** What is wrong beside being taken. */
  missing?: string
}

/** Where a site will stand. What is taken says so while it is typed, with the nearest one that is free. */
export function AddressField({ value, onChange, answer, missing }: Props) {
  const { t } = useTranslation('sites')
  const { currentWorkspace } = useCurrentWorkspace()
  const { isFree, problem, proposal } = answer
  const whole = value ? addressOfSite(value, currentWorkspace).replace(/^https?:\/\//, '') : ''
  return (
    <div className="grid gap-2">
      <TextField
        label={t('address.label', 'Address')}
        required
        maxLength={50}
        autoCapitalize="none"
        spellCheck={false}
        value={value}
        onChange={(typed) => onChange(plainAddress(typed))}
        problem={problem ?? missing}
        help={whole && (isFree ? t('address.free', '{{address}} is free', { address: whole }) : whole)}
      />
      {proposal && (
        <div>
          <Button size="sm" onClick={() => onChange(proposal)}>
            {t('address.take', 'Use {{address}}', { address: proposal })}
          </Button>
        </div>
      )}
    </div>
  )
}
