import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { type ManagedNumber, useNumberChange } from './numbersData'

/** Whose a number is. */
export function NumberOwner({ number }: { number: ManagedNumber }) {
  const { t } = useTranslation('calls')
  const giveTo = useNumberChange(t('numbers.ownerFailed', 'Could not update owner'))
  const { id, owner_user_id, route_ring_group_id } = number
  return (
    <PersonPicker
      label={t('numbers.owner', 'Owner')}
      help={
        route_ring_group_id
          ? t('numbers.callerHelp', 'Calls from this number')
          : t('numbers.ownerHelp', 'Calls from this number, and is called here')
      }
      placeholder={t('settings.nobody', 'Nobody’s yet')}
      people={useWorkspacePeople()}
      value={owner_user_id}
      disabled={giveTo.isPending}
      onChange={(owner) => giveTo.mutate({ id, owner_user_id: owner })}
    />
  )
}
