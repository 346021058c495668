import { colon } from '~/packages/core/languages/colon'
import { useMutation, useQuery } from '@tanstack/react-query'
import { roleName } from '~/modules/retail/services/roleName'
import type { Venue } from '~/modules/retail/services/venue'
import {
  permissionsOf,
  permissionWords,
  setStaffPermission,
  staffPermissions,
  type StaffPermission,
} from '~/modules/retail/services/staffPermissions'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { changeRow } from '~/shared/records/changeRow'
import { useChangesUnderWay } from '~/shared/records/useChangesUnderWay'
import { Checkbox } from '~/shared/ui/Checkbox'
import { QueryView } from '~/shared/ui/QueryView'
import { rolesQuery, type StaffRole } from './shiftsData'

type ChangedRole = Pick<StaffRole, 'id' | 'permissions'>

/** What each role may do, at the counter and on the pages of the shop. */
export function RoleList({ venue, mayEdit }: { venue: Venue; mayEdit: boolean }) {
  const { t } = useTranslation('retail')
  const refresh = useTableRefresh()
  const roles = useQuery(rolesQuery(venue.workspace_id, venue.id))
  const mutationKey = [`roles of ${venue.id}`]
  const change = useMutation({
    mutationKey,
    mutationFn: ({ id, permissions }: ChangedRole) => changeRow('epos_staff_roles', id, { permissions }),
    // One after the other, so that the last one stays.
    scope: { id: mutationKey.join() },
    onSettled: () => refresh('epos_staff_roles'),
  })
  const pending = useChangesUnderWay<ChangedRole>(mutationKey)
  const given = ({ id, permissions }: StaffRole) =>
    permissionsOf(pending.findLast((role) => role.id === id)?.permissions ?? permissions)
  const set = (role: StaffRole, name: StaffPermission, isOn: boolean) =>
    change.mutate({ id: role.id, permissions: setStaffPermission(given(role), name, isOn) })
  return (
    <QueryView query={roles}>
      {(all) => (
        <div className="scroll-region px-4 py-4 md:px-6">
          <table className="text-sm">
            <thead>
              <tr className="h-9 border-b text-xs text-muted-foreground">
                <th className="text-start font-medium">{t('roles.right', 'May')}</th>
                {all.map((role) => (
                  <th key={role.id} scope="col" className="min-w-24 px-3 text-center font-medium whitespace-nowrap">
                    <span
                      className="me-1.5 inline-block size-2 rounded-full"
                      style={{ background: role.color ?? undefined }}
                    />
                    {roleName(role, t)}
                  </th>
                ))}
              </tr>
            </thead>
            <tbody>
              {staffPermissions.map((name) => {
                const { key, english } = permissionWords[name]
                return (
                  <tr key={name} className="h-11 border-b">
                    <th scope="row" className="min-w-52 text-start font-normal">
                      {t(key, english)}
                    </th>
                    {all.map((role) => (
                      <td key={role.id} className="px-3 text-center">
                        <Checkbox
                          label={`${roleName(role, t)}${colon()}${t(key, english)}`}
                          hideLabel
                          disabled={!mayEdit}
                          value={given(role)[name] === true}
                          onChange={(isOn) => set(role, name, isOn)}
                        />
                      </td>
                    ))}
                  </tr>
                )
              })}
            </tbody>
          </table>
        </div>
      )}
    </QueryView>
  )
}
