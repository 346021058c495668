/*
 * Lets a person choose who answers a number and stores that choice. The owner and voice agent
 * options are written at once; a colleague, a ring group or another number is first held in local
 * state, which brings up the matching field, and is written when that field delivers a value. The
 * writes made here share one mutation, and when it settles the local choice is dropped, so the
 * select shows the stored route again. The forwarding field keeps a draft of its own and hands up
 * a number once the typed text can be read as an outside one.
 */
import { useState } from 'react'
import { NumberAgent } from '~/modules/phones/calls/agents/NumberAgent'
import { RingGroupPicker } from '~/modules/phones/calls/ringGroups/RingGroupPicker'
import { outsideNumber } from '~/modules/phones/calls/ringGroups/ringGroup'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { countryOfWorkspace } from '~/packages/core/workspace/countryOfWorkspace'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { PhoneField } from '~/shared/people/PhoneField'
import { Button } from '~/shared/ui/Button'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { Select } from '~/shared/ui/Select'
import { type ManagedNumber, useNumberChange, useNumberSettings } from './numbersData'

/**
 * Option value for a number that has no route_kind. Its label depends on whether the number has an
 * owner_user_id.
 */
const owner = ''

/** Where the calls of a number go. A choice that needs a name or a number counts once that is there. */
export function NumberRoute({ number }: { number: ManagedNumber }) {
  const { t } = useTranslation('calls')
  const workspaceId = useWorkspaceId()
  const people = useWorkspacePeople()
  const settings = useNumberSettings(number.id)
  // A choice that still waits for its target. Undefined means that the select follows the stored
  // route.
  const [chosen, setChosen] = useState<string>()
  const change = useNumberChange(t('numbers.answersFailed', 'Who answers could not be changed'))
  const { id, route_ring_group_id } = number
  // The waiting choice wins over the stored kind. 'profile' has no option of its own and is shown
  // as 'user': a stored 'profile' gives 'user', and picking 'forward' then gives 'forward' until a
  // write settles.
  const kind = chosen ?? (number.route_kind === 'profile' ? 'user' : number.route_kind) ?? owner
  // Kind and target travel in one change, so the kind is not sent ahead of what it points to.
  // Settling covers failure too: the select then falls back to the stored kind. If the ring group
  // picker delivers null, the kind is sent as null along with the group.
  const lead = (route_kind: string | null, target = {}) =>
    change.mutate({ id, route_kind, ...target }, { onSettled: () => setChosen(undefined) })
  return (
    <>
      <Select
        label={t('numbers.answers', 'Who answers')}
        options={[
          {
            value: owner,
            label: number.owner_user_id
              ? t('numbers.ownerAnswers', 'The owner')
              : t('numbers.messageOnly', 'Nobody: callers leave a message'),
          },
          { value: 'ai', label: t('numbers.aiAnswers', 'A voice agent') },
          { value: 'user', label: t('numbers.colleagueAnswers', 'A colleague') },
          { value: 'ring_group', label: t('numbers.groupAnswers', 'A ring group') },
          { value: 'forward', label: t('numbers.otherAnswers', 'Another number') },
        ]}
        value={kind}
        disabled={change.isPending}
        onChange={(next) => (next === owner || next === 'ai' ? lead(next || null) : setChosen(next))}
      />
      {kind === 'ai' && <NumberAgent number={number} />}
      {kind === 'user' && (
        <PersonPicker
          label={t('numbers.colleague', 'Which colleague')}
          people={people}
          value={settings?.route_target_user_id ?? null}
          onChange={(route_target_user_id) => route_target_user_id && lead('user', { route_target_user_id })}
        />
      )}
      {kind === 'ring_group' && (
        <RingGroupPicker
          label={t('numbers.group', 'Which ring group')}
          workspaceId={workspaceId}
          value={route_ring_group_id}
          onChange={(group) => lead(group && 'ring_group', { route_ring_group_id: group })}
        />
      )}
      {kind === 'forward' && (
        <ForwardTo
          key={settings?.forward_to}
          saved={settings?.forward_to ?? ''}
          onSave={(forward_to) => lead('forward', { forward_to })}
        />
      )}
    </>
  )
}

/**
 * The draft takes `saved` at mount and ignores later values. That is why the caller keys this form
 * by the stored number: when the settings arrive or change, the form mounts anew with the right
 * text.
 */
function ForwardTo({ saved, onSave }: { saved: string; onSave: (number: string) => void }) {
  const { t } = useTranslation('calls')
  const homeCountry = countryOfWorkspace(useCurrentWorkspace().currentWorkspace)
  const [typed, setTyped] = useState(saved)
  const [isTried, setTried] = useState(false)
  // Worked out afresh at each render from the text and the workspace's country. This result is
  // what gets saved, not the text as typed.
  const number = outsideNumber(typed, homeCountry)
  return (
    <form
      className="flex items-end gap-2"
      onSubmit={(event) => {
        event.preventDefault()
        // Set before the number is checked, so a failed first attempt shows the problem, while
        // somebody still typing is not bothered by it.
        setTried(true)
        if (number) onSave(number)
      }}
    >
      <div className="min-w-0 flex-1">
        <PhoneField
          label={t('numbers.forwardTo', 'Which number')}
          value={typed}
          onChange={setTyped}
          problem={
            isTried && !number
              ? t('comms:ringGroup.noNumber', 'Enter an outside number with its country code, such as +47 22 00 01 01')
              : undefined
          }
        />
      </div>
      {typed !== saved && <Button type="submit">{t('common:save', 'Save')}</Button>}
    </form>
  )
}
