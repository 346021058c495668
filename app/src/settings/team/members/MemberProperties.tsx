import { callLink } from '~/shared/ui/contactLinks'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Member } from '~/packages/core/people/membersData'
import { heldRole, roleColumns } from '~/packages/core/rights/heldRole'
import { isRoleAtLeast } from '~/packages/core/rights/roles'
import { jsonObject } from '~/packages/db/jsonObject'
import { GroupNames } from '~/app/src/settings/team/groups/GroupNames'
import { useGroupChanges } from '~/app/src/settings/team/groups/useGroupChanges'
import { useTeamGroups } from '~/app/src/settings/team/groups/useTeamGroups'
import { ColorDot } from '~/shared/people/roles/ColorDot'
import { HeldRole } from '~/app/src/settings/team/roles/HeldRole'
import { useRoleChoices } from '~/app/src/settings/team/roles/useRoleChoices'
import { useRoleHelp } from '~/app/src/settings/team/roles/useRoleHelp'
import { isEmail } from '~/packages/core/people/isEmail'
import type { useMemberChanges } from '~/shared/people/useMemberChanges'
import { PhoneProperty } from '~/shared/records/PhoneProperty'
import { ChoiceProperty, DayProperty, PersonProperty, TextProperty } from '~/shared/records/properties'
import { saveOutcome } from '~/shared/records/saveOutcome'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'
import { Switch } from '~/shared/ui/Switch'
import { endOfDay, lastDay } from '~/shared/ui/lastDay'
import type { ProfileChanges } from './memberChanges'
import { groupsOf } from './members'
import { useGivenRole } from './useGivenRole'
import type { useMemberActions } from './useMemberActions'

type Props = {
  member: Member
  isSelf: boolean
  /** An owner, as others see them. */
  isProtected: boolean
  changes: ReturnType<typeof useMemberChanges>
  actions: ReturnType<typeof useMemberActions>
}

/** Who a member is and what they do here, edited in place. */
export function MemberProperties({ member, isSelf, isProtected, changes, actions }: Props) {
  const { t } = useTranslation('ui-settings')
  const groups = useTeamGroups()
  const { changePeople } = useGroupChanges()
  const roles = useRoleChoices({ withOwner: true })
  const { update } = changes
  const { giveRole, dialog: groupsOfRole } = useGivenRole()
  const mayRule = !isSelf && !isProtected
  const change = <Value,>(column: string) =>
    isProtected ? undefined : (value: Value) => update.mutateAsync({ member, changes: { [column]: value } })
  const profileField = (column: keyof ProfileChanges) =>
    isProtected ? undefined : (value: string | null) => actions.changeProfile({ [column]: value })

  const isAdmin = isRoleAtLeast(member.role, 'admin')
  const { manageTemplates } = actions
  const managesTemplates = manageTemplates.isPending
    ? manageTemplates.variables
    : jsonObject(member.module_permissions ?? undefined).template_manager === true

  const held = groupsOf(groups, member.user_id).map(({ id }) => id)
  const saveGroups = async (ids: string[]) => {
    const userIds = [member.user_id]
    const added = ids.filter((id) => !held.includes(id))
    const removed = held.filter((id) => !ids.includes(id))
    if (added.length > 0) await changePeople.mutateAsync({ groupIds: added, userIds, adds: true })
    if (removed.length > 0) await changePeople.mutateAsync({ groupIds: removed, userIds, adds: false })
  }
  const roleHelp = useRoleHelp(heldRole(member))
  return (
    <div className="px-4 pb-4">
      {groupsOfRole}
      <PropertyList>
        <TextProperty
          label={t('team.name', 'Name')}
          value={member.display_name}
          save={profileField('display_name')}
          check={(name) => (name ? undefined : t('team.nameMissing', 'Enter a name'))}
        />
        <TextProperty
          label={t('team.jobTitle', 'Title')}
          value={member.profile?.job_title ?? null}
          save={profileField('job_title')}
        />
        <PhoneProperty
          label={t('team.phone', 'Phone')}
          hrefOf={callLink}
          value={member.profile?.phone ?? null}
          save={profileField('phone')}
        />
        <TextProperty
          label={t('team.email', 'Email')}
          type="email"
          value={member.email}
          check={(email) =>
            email && isEmail(email) ? undefined : t('team.emailWrong', 'This is not a complete address')
          }
          save={mayRule ? (email) => actions.changeAddress(email ?? '') : undefined}
        />
        {actions.newAddress && (
          <p className="ps-30 pb-1.5 text-xs text-amber-text">
            {t('team.addressWaiting', '{{email}} waits to be confirmed', { email: actions.newAddress })}
          </p>
        )}
        <ChoiceProperty
          label={t('team.role', 'Role')}
          options={roles}
          value={heldRole(member)}
          show={(choice) => choice && <HeldRole held={roleColumns(choice)} />}
          save={
            mayRule
              ? (choice) => {
                  const label = roles.find(({ value }) => value === choice)?.label ?? ''
                  return giveRole({ member, newRole: choice ?? 'viewer', label })
                }
              : undefined
          }
        />
        {roleHelp && <p className="ps-30 pb-1.5 text-xs text-muted-foreground">{roleHelp}</p>}
        {!mayRule && (
          <p className="ps-30 pb-1.5 text-xs text-muted-foreground">
            {isProtected
              ? t('team.ownerProtected', 'Only an owner can change another owner.')
              : t('team.ownRole', 'You cannot change your own role. Ask another administrator.')}
          </p>
        )}
        <Property
          label={t('team.groupsTitle', 'Groups')}
          value={held}
          show={(ids) => ids.length > 0 && <GroupNames userId={member.user_id} />}
          onSave={(ids) => saveOutcome(saveGroups(ids))}
          edit={(field) => (
            <MultiSelect
              {...field}
              options={groups.map(({ id, name, color }) => ({
                value: id,
                label: name,
                mark: <ColorDot color={color} />,
              }))}
            />
          )}
        />
        <TextProperty
          label={t('team.department', 'Department')}
          value={member.department}
          save={change('department')}
        />
        <PersonProperty
          label={t('team.reportsTo', 'Reports to')}
          value={member.reports_to}
          save={change('reports_to')}
        />
        <DayProperty
          label={t('team.lastDay', 'Last day')}
          value={lastDay(member.access_ends_at)}
          save={
            mayRule
              ? (day) => update.mutateAsync({ member, changes: { access_ends_at: day && endOfDay(day) } })
              : undefined
          }
        />
      </PropertyList>
      <div className="mt-2 grid gap-3">
        <Switch
          label={t('team.templateManager', 'Manages the templates')}
          help={
            isAdmin
              ? t('team.templateManagerAlways', 'Administrators always can')
              : t('team.templateManagerText', 'For people who can contribute in Create')
          }
          disabled={!mayRule || isAdmin || manageTemplates.isPending}
          value={isAdmin || managesTemplates}
          onChange={(isOn) => manageTemplates.mutate(isOn)}
        />
        <Switch
          label={t('team.escalation', 'Tell their manager about overdue work')}
          help={member.reports_to ? undefined : t('team.escalationNeeds', 'First choose who they report to')}
          disabled={isProtected || !member.reports_to || update.isPending}
          value={member.notification_escalation_enabled === true}
          onChange={(isOn) => update.mutate({ member, changes: { notification_escalation_enabled: isOn } })}
        />
      </div>
    </div>
  )
}
