/*
 * Shows one role at a time, chosen by the role parameter in the address, and edits its name,
 * description and rights. RolesTab finds the role in the loaded list and gives it to RoleForm,
 * which keeps a draft and compares it with where it began. Saving sends the draft through
 * saveRoleConfig and then invalidates the queries that depend on it. The reloaded role comes back
 * as a prop, and a new key starts the form afresh.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { platformRoleDefaults, platformRolesQuery, type ListedRole } from '~/modules/operators/services/platformRoles'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { opensArea } from '~/packages/core/rights/opensArea'
import type { Text } from '~/packages/core/text'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { LeaveQuestion } from '~/shared/ui/LeaveQuestion'
import { QueryView } from '~/shared/ui/QueryView'
import { ScrollRegion } from '~/shared/ui/ScrollRegion'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import { rightGroups, withRight } from './rights'
import { hasSameRights, saveRoleConfig } from './rolesData'
import { useRoleLabel } from './useRoleLabel'

/** What each role on the platform opens. */
export function RolesTab() {
  const { t } = useTranslation('admin')
  const labelOf = useRoleLabel()
  const [params, setParams] = useSearchParams()
  // The choice lives in the address, so it outlasts a reload; without the parameter, support is
  // chosen.
  const chosen = params.get('role') ?? 'support'
  return (
    <QueryView query={useQuery(platformRolesQuery)} errorTitle={t('roles.failed', 'The roles could not be loaded')}>
      {(roles) => {
        // A role in the address that the list does not have falls back to the first one. With an
        // empty list this is undefined, and no form is shown.
        const role = roles.find((one) => one.role === chosen) ?? roles[0]
        return (
          <div className="scroll-region px-4 py-5 md:px-6">
            <ScrollRegion className="overflow-x-auto">
              <SegmentedRadioGroup
                hideLabel
                label={t('userManagement.roles', 'Roles')}
                options={roles.map((one) => ({ value: one.role, label: labelOf(one.role) }))}
                value={chosen}
                onChange={(next) =>
                  setParams(
                    (before) => {
                      // Changing the given parameters, instead of building new ones, keeps the
                      // others in the address. With replace, going through the roles adds no steps
                      // to the browser history.
                      before.set('role', next)
                      return before
                    },
                    { replace: true },
                  )
                }
              />
            </ScrollRegion>
            {/* Saved by a colleague meanwhile, it begins again with what counts now. */}
            {role && (
              <RoleForm key={JSON.stringify([role.role, role.permissions, role.label, role.description])} role={role} />
            )}
          </div>
        )
      }}
    </QueryView>
  )
}

/**
 * Takes its starting values only at mounting, so it depends on the key that RolesTab gives it.
 * Without that key, choosing another role would leave the texts and rights of the former one in
 * the fields.
 */
function RoleForm({ role }: { role: ListedRole }) {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  const known = platformRoleDefaults[role.role]
  const hasAll = role.role === 'super_admin'
  // What nobody has changed shows in the language of the reader.
  const shown = (stored: string | null, own: Text) =>
    stored && stored !== own.english ? stored : t(own.key, own.english)
  // Kept in state as a fixed point for comparison. Worked out at each render, it would follow a
  // change of language while the draft did not, and an untouched field would count as changed.
  const [before] = useState({
    label: shown(role.label, known.label),
    description: shown(role.description, known.description),
  })
  const form = useForm({ ...before, permissions: role.permissions })
  const { permissions } = form.values
  // Rights are compared without regard to order, because withRight moves a right that is given
  // back to the end. Ticking a box off and on again therefore need not count as a change.
  const isChanged =
    form.values.label !== before.label ||
    form.values.description !== before.description ||
    !hasSameRights(permissions, role.permissions)
  const save = useMutation({
    mutationFn: () => {
      const { label, description } = form.values
      // An untouched text goes out as undefined, so a translated default that is merely on display
      // is not stored as if somebody had written it. A field with only spaces trims to an empty
      // string and becomes undefined too, which keeps the former text. For super_admin the rights
      // are left out altogether.
      const changed = {
        role: role.role,
        permissions: hasAll ? undefined : permissions,
        label: label === before.label ? undefined : label.trim() || undefined,
        description: description === before.description ? undefined : description.trim() || undefined,
      }
      // The former rights go along only so that the log can tell whether they changed.
      return saveRoleConfig(changed, role.permissions)
    },
    meta: { failureTitle: t('roles.notSaved', 'The role could not be saved') },
    onSuccess: () => {
      showToast({ title: t('roles.saved', 'Role saved') })
      // The returned promise keeps the button loading until the active queries are fetched again.
      // If the stored values differ from before, the key in RolesTab changes and the form begins
      // again from them.
      return Promise.all(
        ['platform-roles', 'omnar-context', 'operator-log'].map((list) =>
          queryClient.invalidateQueries({ queryKey: [list] }),
        ),
      )
    },
  })
  // A box is ticked when the draft opens its area, through whichever right. It is locked when the
  // area stays open even without its own entry, since unticking it could not close the area then.
  return (
    <div className="max-w-page">
      <LeaveQuestion isChanged={isChanged} isSaving={save.isPending} part="tab role" />
      <p className="mt-3 text-sm text-muted-foreground">
        {t('roles.people', {
          count: role.people,
          defaultValue_one: '{{count}} person has this role',
          defaultValue_other: '{{count}} people have this role',
        })}
      </p>
      <div className="mt-5 grid max-w-form gap-4 sm:grid-cols-2">
        <TextField label={t('userManagement.name', 'Name')} {...form.field('label')} />
        <TextField label={t('roles.description', 'Description')} {...form.field('description')} />
      </div>
      <div className="mt-7 grid gap-x-8 gap-y-7 lg:grid-cols-3">
        {rightGroups.map(({ title, rights }) => (
          <fieldset key={title.key}>
            <legend className="mb-3 text-sm font-semibold">{t(title.key, title.english)}</legend>
            <div className="grid gap-3">
              {rights.map(({ area, label, help }) => (
                <Checkbox
                  key={area}
                  label={t(label.key, label.english)}
                  help={t(help.key, help.english)}
                  value={opensArea(permissions, area)}
                  // What a wider right includes goes with that one.
                  disabled={opensArea(
                    permissions.filter((one) => one !== area),
                    area,
                  )}
                  onChange={(isOn) => form.change({ permissions: withRight(permissions, area, isOn) })}
                />
              ))}
            </div>
          </fieldset>
        ))}
      </div>
      <div className="mt-7">
        <Button variant="primary" loading={save.isPending} onClick={() => save.mutate()}>
          {t('roles.save', 'Save role')}
        </Button>
      </div>
    </div>
  )
}
