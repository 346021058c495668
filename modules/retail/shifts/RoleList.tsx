import { colon } from '~/packages/core/languages/colon'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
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
import { Checkbox } from '~/shared/ui/Checkbox'
import { QueryView } from '~/shared/ui/QueryView'
import { rolesQuery, type StaffRole } from './shiftsData'

/** What each role may do, at the counter and on the pages of the shop. */
export function RoleList({ venue, mayEdit }: { venue: Venue; mayEdit: boolean }) {
  const { t } = useTranslation('retail')
  const queryClient = useQueryClient()
  const refresh = useTableRefresh()
  const { queryKey, ...rest } = rolesQuery(venue.workspace_id, venue.id)
  const roles = useQuery({ queryKey, ...rest })
  const change = useMutation({
    mutationFn: ({ id, permissions }: Pick<StaffRole, 'id' | 'permissions'>) =>
      changeRow('epos_staff_roles', id, { permissions }),
    onMutate: ({ id, permissions }) =>
      queryClient.setQueryData<StaffRole[]>(queryKey, (all) =>
        all?.map((role) => (role.id === id ? { ...role, permissions } : role)),
      ),
    onSettled: () => refresh('epos_staff_roles'),
  })
  const set = (role: StaffRole, name: StaffPermission, isOn: boolean) =>
    change.mutate({ id: role.id, permissions: setStaffPermission(permissionsOf(role.permissions), name, isOn) })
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
                          value={permissionsOf(role.permissions)[name] === true}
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
