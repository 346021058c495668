import { text, type Text } from '~/packages/core/text'

export type LeaveType =
  | 'annual'
  | 'sick'
  | 'hospitalisation'
  | 'maternity'
  | 'paternity'
  | 'compassionate'
  | 'unpaid'
  | 'wfh'

export const leaveTypes: Record<LeaveType, Text> = {
  annual: text('leave:type.annual', 'Annual leave'),
  sick: text('leave:type.sick', 'Sick leave'),
  hospitalisation: text('leave:type.hospitalisation', 'Time in hospital'),
  maternity: text('leave:type.maternity', 'Maternity leave'),
  paternity: text('leave:type.paternity', 'Paternity leave'),
  compassionate: text('leave:type.compassionate', 'Compassionate leave'),
  unpaid: text('leave:type.unpaid', 'Unpaid leave'),
  wfh: text('leave:type.wfh', 'Home office'),
}

export const leaveTypeLabel = (type: string): Text => leaveTypes[type as LeaveType] ?? { key: '', english: type }
