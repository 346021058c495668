import {
  Activity,
  Award,
  BookCheck,
  Calendar,
  CalendarCheck,
  CalendarOff,
  CalendarX,
  CircleCheck,
  CirclePlay,
  Eye,
  FileCheck,
  FilePen,
  FilePlus,
  FileX,
  Send,
  Shield,
  ShieldCheck,
  TriangleAlert,
  Upload,
  UserCheck,
  UserCog,
  UserPlus,
  UserX,
  type LucideIcon,
} from 'lucide-react'
import { text, type Text } from '~/packages/core/text'
import type { Tone } from '~/shared/ui/tones'

type Look = { label: Text; icon: LucideIcon; tone: Tone }

const looks: Record<string, Look> = {
  EMPLOYEE_CREATED: { label: text('staff:event.created', 'Employee Created'), icon: UserPlus, tone: 'green' },
  EMPLOYEE_UPDATED: { label: text('staff:event.updated', 'Employee Updated'), icon: UserCog, tone: 'neutral' },
  EMPLOYEE_ACTIVATED: { label: text('staff:event.activated', 'Employee Activated'), icon: UserCheck, tone: 'green' },
  EMPLOYEE_TERMINATED: { label: text('staff:event.terminated', 'Employee Terminated'), icon: UserX, tone: 'red' },
  EMPLOYEE_DELETED: { label: text('staff:event.deleted', 'Employee Deleted'), icon: UserX, tone: 'red' },
  CONTRACT_CREATED: { label: text('staff:event.contract', 'Contract Created'), icon: FilePlus, tone: 'blue' },
  CONTRACT_EDITED: { label: text('staff:event.contractEdited', 'Contract Edited'), icon: FilePen, tone: 'neutral' },
  CONTRACT_SENT: { label: text('staff:event.contractSent', 'Contract Sent for Signing'), icon: Send, tone: 'purple' },
  CONTRACT_VIEWED: { label: text('staff:event.contractViewed', 'Contract Viewed'), icon: Eye, tone: 'neutral' },
  CONTRACT_SIGNED: { label: text('staff:event.contractSigned', 'Contract Signed'), icon: FileCheck, tone: 'green' },
  CONTRACT_DECLINED: { label: text('staff:event.contractDeclined', 'Contract Declined'), icon: FileX, tone: 'red' },
  COMPLIANCE_CHECK_RAN: {
    label: text('staff:event.check', 'Compliance Check Ran'),
    icon: ShieldCheck,
    tone: 'neutral',
  },
  COMPLIANCE_ISSUE_FLAGGED: {
    label: text('staff:event.issue', 'Compliance Issue Flagged'),
    icon: TriangleAlert,
    tone: 'orange',
  },
  ONBOARDING_STARTED: { label: text('staff:event.onboarding', 'Onboarding Started'), icon: CirclePlay, tone: 'blue' },
  ONBOARDING_STEP_COMPLETED: {
    label: text('staff:event.step', 'Onboarding Step Completed'),
    icon: CircleCheck,
    tone: 'green',
  },
  ONBOARDING_COMPLETED: { label: text('staff:event.onboarded', 'Onboarding Completed'), icon: Award, tone: 'green' },
  LEAVE_REQUESTED: { label: text('staff:event.leave', 'Leave Requested'), icon: Calendar, tone: 'amber' },
  LEAVE_ENTERED: { label: text('staff:event.leaveEntered', 'Leave Entered'), icon: CalendarCheck, tone: 'green' },
  LEAVE_APPROVED: { label: text('staff:event.leaveApproved', 'Leave Approved'), icon: CalendarCheck, tone: 'green' },
  LEAVE_REJECTED: { label: text('staff:event.leaveRejected', 'Leave Rejected'), icon: CalendarX, tone: 'red' },
  LEAVE_CANCELLED: { label: text('staff:event.leaveCancelled', 'Leave Cancelled'), icon: CalendarOff, tone: 'neutral' },
  POLICY_ACKNOWLEDGED: { label: text('staff:event.policy', 'Policy Acknowledged'), icon: BookCheck, tone: 'green' },
  POLICIES_RESET: {
    label: text('staff:event.policiesReset', 'Policies Asked Again'),
    icon: BookCheck,
    tone: 'neutral',
  },
  DOCUMENT_UPLOADED: { label: text('staff:event.document', 'Document Uploaded'), icon: Upload, tone: 'blue' },
  ROLE_CHANGED: { label: text('staff:event.role', 'Role Changed'), icon: Shield, tone: 'neutral' },
}

/** How an event of the log reads; one of another system shows its own code. */
export const lookOf = (event: string): Look =>
  looks[event] ?? { label: { key: '', english: event }, icon: Activity, tone: 'neutral' }
