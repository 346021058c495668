import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { inviteGroupsQuery } from '~/packages/core/people/groupsData'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'

export type Audience = { who: 'everyone' | 'groups' | 'me'; groupIds: string[] }

/** It is for certain groups, but none is chosen yet. */
export const lacksGroup = ({ who, groupIds }: Audience) => who === 'groups' && groupIds.length === 0

type Props = {
  value: Audience
  onChange: (value: Audience) => void
  /** It may also be for oneself alone. */
  hasMe?: boolean
  problem?: string
}

/** Who of the workspace may see something: everyone, or the people of certain groups. */
export function VisibleTo({ value, onChange, hasMe, problem }: Props) {
  const { t } = useTranslation('common')
  const { data: groups = [], isPending, isError } = useQuery(inviteGroupsQuery(useWorkspaceId()))
  const isKnown = (id: string) => groups.some((group) => group.id === id)
  return (
    <div className="grid gap-3">
      <SegmentedRadioGroup
        label={t('groupVisibility.title', 'Visible to')}
        value={value.who}
        onChange={(who) => onChange({ ...value, who })}
        options={[
          ...(hasMe ? [{ value: 'me' as const, label: t('groupVisibility.me', 'Only me') }] : []),
          { value: 'everyone', label: t('groupVisibility.everyone', 'Everyone in workspace') },
          { value: 'groups', label: t('groupVisibility.groups', 'Certain groups') },
        ]}
      />
      {value.who === 'groups' && (
        <MultiSelect
          label={t('groupVisibility.selectGroups', 'Select groups')}
          help={t('groupVisibility.selectGroupsDescription', 'Select which groups can access this item')}
          placeholder={t('groupVisibility.searchGroups', 'Search groups...')}
          problem={problem}
          isSearching={isPending}
          hasFailed={isError}
          options={groups.map(({ id, name }) => ({ value: id, label: name }))}
          value={value.groupIds.filter(isKnown)}
          // A group that was deleted stays: without any, the thing would be open to all.
          onChange={(ids) => onChange({ ...value, groupIds: [...ids, ...value.groupIds.filter((id) => !isKnown(id))] })}
        />
      )}
    </div>
  )
}
