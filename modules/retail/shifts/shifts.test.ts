import { expect, it } from 'vitest'
import { setStaffPermission } from '~/modules/retail/services/staffPermissions'
import { shiftTimes, timesheetRows, usualTimes, type Shift } from './shifts'

const staff = [{ id: 'ben', name: 'Ben "Benny" Adeyemi', role: 'server', is_active: true }]
const shift = (staff_id: string, date: string, start: string, end: string): Shift => ({
  id: date + start,
  staff_id,
  break_minutes: 30,
  ...shiftTimes({ date, start, end }),
})

it('writes the hours of a period, also past midnight and of people who left', () => {
  const late = shift('ben', '2026-05-15', '18:00', '00:30')
  expect(timesheetRows([late, shift('gone', '2026-05-14', '09:00', '17:30')], staff).slice(1)).toEqual([
    ['Unknown', '2026-05-14', '09:00', '17:30', '8.5', ''],
    ['Ben "Benny" Adeyemi', '2026-05-15', '18:00', '00:30', '6.5', 'server'],
  ])
  expect(usualTimes([late])).toEqual([{ start: '18:00', end: '00:30' }])
})

it('lets whoever edits something see it, and nobody edit what they do not see', () => {
  expect(setStaffPermission({}, 'roles_edit', true)).toEqual({ roles_edit: true, roles_view: true })
  const both = { schedule_view: true, schedule_edit: true }
  expect(setStaffPermission(both, 'schedule_view', false)).toEqual({ schedule_view: false, schedule_edit: false })
  expect(setStaffPermission(both, 'schedule_edit', false)).toEqual({ schedule_view: true, schedule_edit: false })
  expect(setStaffPermission(both, 'comp', true)).toEqual({ ...both, comp: true })
})
