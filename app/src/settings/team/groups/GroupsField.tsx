/*
 * Offers the team's groups as a multiple choice, each with its name and colored dot. The parent
 * holds the selection as a list of group ids and gets the new list through onChange.
 */
import { useTranslation } from 'react-i18next'
import { ColorDot } from '~/app/src/settings/team/roles/ColorDot'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { useTeamGroups } from './useTeamGroups'

/** The groups that people who join come into. */
export function GroupsField({ value, onChange }: { value: string[]; onChange: (ids: string[]) => void }) {
  const { t } = useTranslation('ui-settings')
  return (
    <MultiSelect
      label={t('team.groupsTitle', 'Groups')}
      placeholder={t('team.invite.noGroups', 'None')}
      options={useTeamGroups().map(({ id, name, color }) => ({
        value: id,
        label: name,
        mark: <ColorDot color={color} />,
      }))}
      value={value}
      onChange={onChange}
    />
  )
}
