import { RingGroupPicker } from '~/modules/growth/calls/ringGroups/RingGroupPicker'
import { useRingGroupMembers } from '~/modules/growth/calls/ringGroups/ringGroupsData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'
import { Sheet } from '~/shared/ui/Sheet'
import { TextField } from '~/shared/ui/TextField'
import { type ManagedNumber, useNumberChange } from './numbersData'

/** A number beside the list: its name, whose it is, and who answers there. */
export function NumberSheet({ number, onClose }: { number: ManagedNumber; onClose: () => void }) {
  const { t, i18n } = useTranslation('calls')
  const people = useWorkspacePeople()
  const rename = useNumberChange(t('settings.failed', 'The number could not be changed'))
  const giveTo = useNumberChange(t('numbers.ownerFailed', 'Could not update owner'))
  const routeTo = useNumberChange(t('numbers.answersFailed', 'Who answers could not be changed'))
  const { id, phone_number, country_code, friendly_name, owner_user_id, route_ring_group_id } = number
  const workspaceId = useWorkspaceId()
  const { data: members = [] } = useRingGroupMembers(workspaceId, route_ring_group_id)
  const called = members.flatMap(
    ({ member_user_id, member_e164 }) => member_e164 ?? people.find((one) => one.id === member_user_id)?.name ?? [],
  )
  const countries = new Intl.DisplayNames(i18n.language, { type: 'region' })
  return (
    <Sheet title={phone_number} isModal={false} onClose={onClose}>
      <div className="grid gap-4 p-4">
        <PropertyList showsEmpty>
          <Property
            label={t('column.name', 'Name')}
            value={friendly_name ?? ''}
            show={(name) => name}
            edit={(field) => <TextField {...field} />}
            onSave={async (name) => {
              await rename.mutateAsync({ id, friendly_name: name.trim() || null })
              return 'saved'
            }}
          />
          <Property
            label={t('numbers.country', 'Country')}
            value={country_code}
            show={(code) => code && countries.of(code)}
          />
        </PropertyList>
        <PersonPicker
          label={t('numbers.owner', 'Owner')}
          help={
            route_ring_group_id
              ? t('numbers.callerHelp', 'Calls from this number')
              : t('numbers.ownerHelp', 'Calls from this number, and is called here')
          }
          placeholder={t('settings.nobody', 'Nobody’s yet')}
          people={people}
          value={owner_user_id}
          disabled={giveTo.isPending}
          onChange={(owner) => giveTo.mutate({ id, owner_user_id: owner })}
        />
        <RingGroupPicker
          label={t('numbers.answers', 'Who answers')}
          help={
            called.length > 0
              ? new Intl.ListFormat(i18n.language, { type: 'unit' }).format(called)
              : t('numbers.answersHelp', 'Without a group it rings with the owner')
          }
          workspaceId={workspaceId}
          value={route_ring_group_id}
          disabled={routeTo.isPending}
          onChange={(group) => routeTo.mutate({ id, route_ring_group_id: group })}
        />
      </div>
    </Sheet>
  )
}
