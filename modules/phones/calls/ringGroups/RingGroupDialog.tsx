/*
 * Shows the form for one ring group and saves it together with its members. The form starts from
 * the given group or from the defaults, and its values live in useForm until somebody saves. Typed
 * numbers go through one reader, which serves the member search, the check of the forwarding
 * number and the save, so the three agree on what counts as an outside number. Saving runs the
 * checks first, then sends group and members in one mutation, and closes the dialog only when that
 * succeeds.
 */
import { useState } from 'react'
import { useManagedNumbers } from '~/modules/phones/calls/numbers/numbersData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { countryOfWorkspace } from '~/packages/core/workspace/countryOfWorkspace'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useForm } from '~/shared/records/useForm'
import { PhoneField } from '~/shared/people/PhoneField'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { TextField } from '~/shared/ui/TextField'
import { outsideNumber } from './ringGroup'
import { RingGroupMembers } from './RingGroupMembers'
import { RingGroupMemberSearch } from './RingGroupMemberSearch'
import { type KeptMember, type RingGroup, useKeepRingGroup } from './ringGroupsData'

/**
 * Without a group the dialog makes a new one. Without onDelete it shows no delete button.
 */
type Props = { group?: RingGroup; onClose: () => void; onDelete?: () => void }

/**
 * Has the same field names as a RingGroup, so that either can be the start of the form. With these
 * defaults a new group lacks only a name and a member to pass the checks.
 */
const empty = { name: '', strategy: 'all', ring_seconds: 25, fallback_mode: 'voicemail', fallback_forward_to: null }

/** Makes or changes a ring group: who is called, in which order, and what happens when nobody answers. */
export function RingGroupDialog({ group, onClose, onDelete }: Props) {
  const { t } = useTranslation('comms')
  const workspace_id = useWorkspaceId()
  const homeCountry = countryOfWorkspace(useCurrentWorkspace().currentWorkspace)
  // Kept in state so that it stays the same through all renders. A new group has its id before it
  // is saved, and a second try after a failure sends that same id again.
  const [id] = useState(() => group?.id ?? crypto.randomUUID())
  // The time of the version that was opened. It does not move when the list is fetched again
  // behind the dialog, so the save tells which version the changes started from. A new group has
  // none.
  const [updated_at] = useState(group?.updated_at)
  const keep = useKeepRingGroup(t('ringGroup.notSaved', 'The ring group could not be saved'))
  const { data: numbers = [] } = useManagedNumbers()
  const start = group ?? empty
  /** Those of the workspace ring here already, and would lead round in circles. */
  const readNumber = (written: string) => {
    // The comparison is exact, so it works on the normalised number and not on what was typed. If
    // "+47 22 00 01 01" becomes +4722000101, it is refused when a number of the workspace has that
    // very phone_number, and returned otherwise.
    const number = outsideNumber(written, homeCountry)
    return numbers.some(({ phone_number }) => phone_number === number) ? undefined : number
  }
  // The first argument holds the starting values, the second gives a message for a field that is
  // wrong and false for one that is fine. Seconds may be null because the field can be emptied;
  // null and 0 both give the message. The forwarding number is checked only while forwarding is
  // chosen, so a half-typed one does not hold up a group that takes messages.
  const { values, field, change, check } = useForm(
    {
      name: start.name,
      strategy: start.strategy,
      seconds: start.ring_seconds as number | null,
      fallback: start.fallback_mode,
      forwardTo: start.fallback_forward_to ?? '',
      members: (group?.members ?? []) as KeptMember[],
    },
    ({ name, seconds, fallback, forwardTo, members }) => ({
      name: !name.trim() && t('ringGroup.nameless', 'Enter a name'),
      seconds: !seconds && t('ringGroup.noSeconds', 'Enter 5 to 60 seconds'),
      forwardTo:
        fallback === 'forward' &&
        !readNumber(forwardTo) &&
        t('ringGroup.noNumber', 'Enter an outside number with its country code, such as +47 22 00 01 01'),
      members: members.length === 0 && t('ringGroup.nobody', 'Add at least one colleague or number'),
    }),
  )
  const { name, strategy, seconds, fallback, forwardTo, members } = values
  const isInOrder = strategy === 'order'
  const add = (member: Partial<KeptMember>) =>
    change((before) => ({
      members: [...before.members, { member_user_id: null, member_e164: null, notify_sms: false, ...member }],
    }))

  function save() {
    // The check has refused empty seconds already; asking again narrows the type from number or
    // null to number for ring_seconds below.
    if (!check() || !seconds) return
    const kept = {
      id,
      workspace_id,
      updated_at,
      name: name.trim(),
      strategy,
      ring_seconds: seconds,
      fallback_mode: fallback,
      fallback_forward_to: fallback === 'forward' ? (readNumber(forwardTo) ?? null) : null,
    }
    // Members go along in the order of the list, with no priority of their own. After a failure
    // the dialog stays open with what was entered.
    keep.mutate({ group: kept, members }, { onSuccess: onClose })
  }

  return (
    <Dialog
      title={group ? t('ringGroup.edit', 'Edit ring group') : t('ringGroup.new', 'New Ring Group')}
      onClose={onClose}
      action={{
        label: group ? t('ringGroup.save', 'Save ring group') : t('ringGroup.create', 'Create ring group'),
        onClick: save,
        loading: keep.isPending,
      }}
      footer={
        onDelete && (
          <Button variant="ghost" onClick={onDelete}>
            {t('common:delete', 'Delete')}
          </Button>
        )
      }
    >
      <div className="grid gap-4">
        <TextField {...field('name')} required label={t('ringGroup.name', 'Name')} />
        <div className="grid gap-2">
          <RingGroupMemberSearch
            label={t('ringGroup.members', 'Who it rings')}
            help={t('ringGroup.membersHelp', 'Colleagues, or outside numbers')}
            problem={field('members').problem}
            excludeUserIds={members.flatMap(({ member_user_id }) => member_user_id ?? [])}
            onChange={(member_user_id) => add({ member_user_id })}
            readNumber={(text) => {
              // A number that is in the group already is not offered again. Colleagues have null
              // as their number, which is not equal to undefined, so text that is no number
              // matches none of them and still gives undefined.
              const number = readNumber(text)
              return members.some(({ member_e164 }) => member_e164 === number) ? undefined : number
            }}
            onNumber={(member_e164) => add({ member_e164 })}
          />
          {members.length > 0 && (
            <RingGroupMembers members={members} onChange={(next) => change({ members: next })} isInOrder={isInOrder} />
          )}
        </div>
        <SegmentedRadioGroup
          {...field('strategy')}
          isWide
          label={t('ringGroup.strategy', 'How it rings')}
          options={[
            { value: 'all', label: t('ringGroup.together', 'All at once') },
            { value: 'order', label: t('ringGroup.inOrder', 'One after another') },
          ]}
        />
        <NumberField
          {...field('seconds')}
          label={isInOrder ? t('ringGroup.secondsEach', 'Rings each for') : t('ringGroup.seconds', 'Rings for')}
          unit={t('ringGroup.unit', 'seconds')}
          min={5}
          max={60}
          decimals={0}
        />
        <SegmentedRadioGroup
          {...field('fallback')}
          isWide
          label={t('ringGroup.fallback', 'If nobody answers')}
          options={[
            { value: 'voicemail', label: t('ringGroup.voicemail', 'Take a message') },
            { value: 'forward', label: t('ringGroup.forward', 'Call another number') },
          ]}
        />
        {fallback === 'forward' && (
          <PhoneField {...field('forwardTo')} required label={t('ringGroup.forwardTo', 'That number')} />
        )}
      </div>
    </Dialog>
  )
}
