/*
 * Assigns a phone number to a person or to a place. The radio group only picks which of the two
 * selectors is shown; the change is written once a person or a place is chosen there. Each write
 * sets the owner kind and both owner fields together and clears the one that does not apply, so a
 * number does not keep a person and a place at once.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { type ManagedNumber, useNumberChange, useNumberSettings, usePlaces } from './numbersData'

/** Whose a number is: a person's, or that of a place. */
export function NumberOwner({ number }: { number: ManagedNumber }) {
  const { t } = useTranslation('calls')
  const people = useWorkspacePeople()
  // An empty list hides the radio group, also while the places are still loading.
  const { data: places = [] } = usePlaces()
  const settings = useNumberSettings(number.id)
  // Undefined until somebody uses the radio group. Switching it without choosing an owner writes
  // nothing.
  const [chosen, setChosen] = useState<string>()
  // Both selectors are disabled while a change is pending, so a second choice cannot overtake the
  // first.
  const giveTo = useNumberChange(t('numbers.ownerFailed', 'Could not update owner'))
  const { id, owner_user_id, route_kind } = number
  // The picked kind wins over the stored one, and `user` is the last resort. As `chosen` is not
  // filled from the settings, a stored `location` still takes effect when they arrive after the
  // first render.
  const kind = chosen ?? settings?.owner_kind ?? 'user'
  return (
    <>
      {places.length > 0 && (
        <SegmentedRadioGroup
          isWide
          label={t('numbers.whose', 'Whose number it is')}
          options={[
            { value: 'user', label: t('numbers.ofPerson', 'A person’s') },
            { value: 'location', label: t('numbers.ofPlace', 'A place’s') },
          ]}
          value={kind}
          onChange={setChosen}
        />
      )}
      {kind === 'user' ? (
        <PersonPicker
          label={t('numbers.owner', 'Owner')}
          help={
            route_kind
              ? t('numbers.callerHelp', 'Calls from this number')
              : t('numbers.ownerHelp', 'Calls from this number, and is called here')
          }
          placeholder={t('settings.nobody', 'Nobody’s yet')}
          people={people}
          value={owner_user_id}
          disabled={giveTo.isPending}
          onChange={(owner) => giveTo.mutate({ id, owner_user_id: owner, owner_kind: 'user', owner_location_id: null })}
        />
      ) : (
        <Select
          label={t('numbers.place', 'Place')}
          options={places.map((place) => ({ value: place.id, label: place.name }))}
          value={settings?.owner_location_id ?? ''}
          disabled={giveTo.isPending}
          onChange={(place) =>
            giveTo.mutate({ id, owner_user_id: null, owner_kind: 'location', owner_location_id: place })
          }
        />
      )}
    </>
  )
}
