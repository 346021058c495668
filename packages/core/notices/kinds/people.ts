import { text } from '~/packages/core/text'
import type { Kinds } from '~/packages/core/notices/sayNotice'

export default {
  system: {
    titles: [text('notices:hoursAdjusted', 'Time entry adjusted')],
    details: [text('notices:hoursAdjustedText', 'A manager updated your {{hours}} entry on {{date}}.')],
  },
  timesheet_reviewed: {
    titles: [
      text('notices:hoursApproved', 'Your hours are approved'),
      text('notices:hoursReturned', 'Your hours came back with a question'),
    ],
  },
  hours_asked: { titles: [text('notices:hoursAsked', 'Please bring your hours up to date')] },
  self_report: { titles: [text('notices:selfReport', '{{name}} has written a report about their work')] },
  details_reviewed: { titles: [text('notices:detailsReviewed', '{{name}} has looked through their details')] },
  candidate_applied: { titles: [text('notices:applied', 'New application: {{job}}')] },
  employment_ended: {
    titles: [text('notices:hasLeft', '{{name}} has left')],
    details: [
      text('notices:toSettle', 'These shifts are free again: {{shifts}}. To come back: {{things}}.'),
      text('notices:shiftsFree', 'These shifts are free again: {{shifts}}.'),
      text('notices:toComeBack', 'To come back: {{things}}.'),
      text('notices:ownerStays', 'They can still sign in: only another owner can end the access of an owner.'),
      text('notices:accessEnded', 'They could still sign in until now.'),
    ],
  },
  shift_swap: {
    titles: [
      text('notices:swapWaits', 'A swap of shifts waits for you'),
      text('notices:swapOffered', '{{name}} asks to swap a shift on {{day}}'),
      text('notices:swapApproved', 'Your swap of shifts is approved'),
      text('notices:swapRefused', 'Your swap of shifts was not approved'),
    ],
  },
  certification_: {
    titles: [text('notices:certificateEnds', 'Certification expiring soon')],
    details: [text('notices:certificateEndsOn', 'Your "{{name}}" certification expires on {{date}}.')],
  },
  policy_acknowledgment: {
    titles: [
      text('notices:policiesWait', '{{number}} policies require your acknowledgment'),
      text('notices:policyWaits', 'A policy waits for you'),
    ],
    details: [
      text('notices:policyWaitsBy', 'Read "{{name}}" and accept it by {{date}}.'),
      text('notices:policiesWaitBy', 'Review them in your Documents section, and accept them by {{date}}.'),
      text(
        'notices:policiesWaitFor',
        'You have {{number}} company policies to review and acknowledge within 15 days of your start date. Please review them in your Documents section.',
      ),
    ],
    former: [
      text('notices:policyWaitsUntil', 'Read "{{name}}" and accept it until {{date}}.'),
      text('notices:policiesWaitUntil', 'Review them in your Documents section, and accept them until {{date}}.'),
    ],
  },
  policy_reminder: {
    titles: [text('notices:policyWaits', 'A policy waits for you')],
    details: [text('notices:policyWaitsBy', 'Read "{{name}}" and accept it by {{date}}.')],
    former: [text('notices:policyWaitsUntil', 'Read "{{name}}" and accept it until {{date}}.')],
  },
  policy_review: {
    titles: [text('notices:policyReview', 'A policy is to be looked at again')],
    details: [text('notices:policyReviewBy', 'Look at "{{name}}" again by {{date}}.')],
    former: [text('notices:policyReviewUntil', 'Look at "{{name}}" again until {{date}}.')],
  },
  contract_ending: {
    titles: [text('notices:contractEnds', 'A contract ends soon')],
    details: [text('notices:contractEndsOn', 'The contract of {{name}} ends on {{date}}.')],
  },
  leave_changed: {
    titles: [
      text('notices:leaveEntered', 'Your leave from {{day}} on is entered'),
      text('notices:leaveChanged', 'Your leave from {{day}} on was changed'),
      text('notices:leaveCancelled', 'Your leave from {{day}} on was cancelled'),
    ],
  },
  leave_waiting: {
    titles: [text('notices:leaveWaits', 'Leave waits for an answer')],
    details: [text('notices:leaveWaitsFrom', '{{name}} asked for leave from {{date}} on.')],
  },
  pay_run_due: {
    titles: [text('notices:payRunDue', 'A pay run is due')],
    details: [text('notices:payRunDueOn', 'People are to be paid on {{date}}.')],
  },
  bill_due: {
    titles: [text('notices:billDue', 'A bill is due')],
    details: [text('notices:billDueBy', 'Pay {{name}} by {{date}}.')],
    former: [text('notices:billDueOn', 'Pay {{name}} until {{date}}.')],
  },
  safety_incident: { titles: [text('notices:incidentReported', 'An incident was reported')] },
  safety_action: {
    titles: [text('notices:safetyAction', 'Something is to be put right')],
    details: [text('notices:safetyActionText', 'It waits for you: "{{name}}".')],
  },
  safety_course: {
    titles: [text('notices:safetyCourse', 'A course waits for you')],
    details: [
      text('notices:safetyCourseText', 'Take "{{name}}".'),
      text('notices:safetyCourseBy', 'Take "{{name}}" by {{date}}.'),
    ],
    former: [text('notices:safetyCourseUntil', 'Take "{{name}}" until {{date}}.')],
  },
  inspection_due: {
    titles: [text('notices:inspectionDue', 'An inspection is due')],
    details: [text('notices:inspectionDueText', 'Carry out "{{name}}".')],
  },
} satisfies Kinds
