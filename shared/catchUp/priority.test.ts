import { expect, it } from 'vitest'
import { scoreCalendarEvent, scoreInboxItem, scoreTask } from './priority'

const minute = 60_000
const letter = { directToMe: true, knownContact: true, unread: true, aiPriority: 'high', hasQuestionOrDeadline: true }

it.each([
  [{ ...letter, needsReply: true, ageMs: 10 * minute }, 155, 'urgent'],
  [{ ...letter, ageMs: 10 * minute }, 135, 'urgent'],
  // However new it is, and whatever its sender says of it.
  [{ ...letter, ageMs: 0, aiCategory: 'newsletter' }, 135, 'fyi'],
  [{ unread: true, needsReply: true }, 35, 'important'],
  [{ unread: true, aiPriority: 'medium', ageMs: 60 * minute }, 35, 'important'],
  [{ unread: true, aiPriority: 'medium', ageMs: 1440 * minute }, 30, 'fyi'],
  [{ ageMs: -1 }, 0, 'fyi'],
] as const)('gives mail %j its points', (mail, score, tier) => {
  expect(scoreInboxItem(mail)).toEqual({ score, tier })
})

it.each([
  [{ isPast: true, isInvite: true, inviteStatus: 'pending', isToday: true }, 0, 'fyi'],
  [{ minutesToStart: 15, isToday: true, isOrganizer: true, hasMeetingLink: true }, 90, 'urgent'],
  [{ minutesToStart: -1, isToday: true }, 35, 'important'],
  [{ minutesToStart: 16, isToday: true, hasMeetingLink: true }, 35, 'important'],
  [{ isInvite: true, inviteStatus: 'pending' }, 35, 'important'],
  [{ isInvite: true, inviteStatus: 'pending', isToday: true }, 70, 'urgent'],
  [{ isInvite: true, inviteStatus: 'accepted' }, 0, 'fyi'],
] as const)('gives the event %j its points', (event, score, tier) => {
  expect(scoreCalendarEvent(event)).toEqual({ score, tier })
})

it.each([
  [{ daysLeft: -1, priority: 'low' }, 'urgent'],
  [{ daysLeft: 0, priority: 'medium' }, 'important'],
  [{ daysLeft: 0, priority: 'high' }, 'urgent'],
  [{ daysLeft: 9, priority: 'urgent' }, 'important'],
  [{ daysLeft: undefined, priority: null }, 'fyi'],
] as const)('puts the task %j among the %s', (task, tier) => {
  expect(scoreTask(task).tier).toBe(tier)
})
