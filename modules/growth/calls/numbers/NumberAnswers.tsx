import { RingGroupPicker } from '~/modules/growth/calls/ringGroups/RingGroupPicker'
import { useRingGroupMembers } from '~/modules/growth/calls/ringGroups/ringGroupsData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { type ManagedNumber, useNumberChange } from './numbersData'

/** Who is called at a number: one of the ring groups, or its owner. */
export function NumberAnswers({ number }: { number: ManagedNumber }) {
  const { t, i18n } = useTranslation('calls')
  const routeTo = useNumberChange(t('numbers.answersFailed', 'Who answers could not be changed'))
  const people = useWorkspacePeople()
  const workspaceId = useWorkspaceId()
  const { id, route_ring_group_id } = number
  const { data: members = [] } = useRingGroupMembers(workspaceId, route_ring_group_id)
  const called = members.flatMap(
    ({ member_user_id, member_e164 }) => member_e164 ?? people.find((one) => one.id === member_user_id)?.name ?? [],
  )
  return (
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
  )
}
