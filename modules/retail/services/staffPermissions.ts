import { text, type Text } from '~/packages/core/text'

/** What a role may do at the counter, and on the pages of the shop. */
export const permissionWords = {
  comp: text('retail:right.comp', 'Give things for free'),
  void: text('retail:right.void', 'Void and refund orders'),
  price_override: text('retail:right.price', 'Change prices'),
  open_drawer: text('retail:right.drawer', 'Open the drawer'),
  stock_edit: text('retail:right.stock', 'Correct the stock, add items'),
  stock_remove: text('retail:right.stockRemove', 'Stop counting items'),
  purchase: text('retail:right.purchase', 'Order goods and receive them'),
  staff_view: text('retail:right.staffView', 'See staff and their pay'),
  staff_edit: text('retail:right.staffEdit', 'Change staff'),
  schedule_view: text('retail:right.scheduleView', 'See the roster'),
  schedule_edit: text('retail:right.scheduleEdit', 'Edit the roster'),
  timesheet_view: text('retail:right.timesheetView', 'See timesheets'),
  timesheet_edit: text('retail:right.timesheetEdit', 'Correct timesheets'),
  roles_view: text('retail:right.rolesView', 'See roles'),
  roles_edit: text('retail:right.rolesEdit', 'Change roles'),
} satisfies Record<string, Text>

export type StaffPermission = keyof typeof permissionWords
export type StaffPermissions = Partial<Record<StaffPermission, boolean>>

export const staffPermissions = Object.keys(permissionWords) as StaffPermission[]

/** Of whoever has no role: the database decides by the same. */
export const defaultPermissions: StaffPermissions = { schedule_view: true }

/** Permissions as they are stored; those of a role that is gone are the usual ones. */
export function permissionsOf(stored: unknown): StaffPermissions {
  if (typeof stored !== 'object' || stored === null) return defaultPermissions
  const given: Record<string, unknown> = { ...stored }
  return Object.fromEntries(staffPermissions.map((name) => [name, given[name] === true]))
}

const isPermission = (name: string): name is StaffPermission => Object.hasOwn(permissionWords, name)

/** Who may edit something may see it; who may no longer see it no longer edits it. */
export function setStaffPermission(given: StaffPermissions, name: StaffPermission, isOn: boolean): StaffPermissions {
  const partner = isOn ? name.replace('_edit', '_view') : name.replace('_view', '_edit')
  return { ...given, [name]: isOn, ...(isPermission(partner) && { [partner]: isOn }) }
}
