import { expect, it } from 'vitest'
import { text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import { timeSince } from '~/shared/ui/times'
import { formatTeamActivityLabel, toneOfAction } from './activity/activity'
import { moveWidget, type DashboardWidget } from './widgets'

const widgets: DashboardWidget[] = ['deals', 'tasks', 'files', 'contacts'].map((kind) => ({ kind, size: 'small' }))

it.each([
  ['contacts', 'deals', 'contacts deals tasks files'],
  ['deals', 'files', 'tasks files deals contacts'],
  ['tasks', 'tasks', 'deals tasks files contacts'],
  ['tasks', 'gone', 'deals tasks files contacts'],
])('puts the card %s in the place of %s', (kind, target, order) => {
  expect(moveWidget(widgets, kind, target).map((widget) => widget.kind)).toEqual(order.split(' '))
})

const log = {
  invitation_sent: text('crm:team.invitationSent', 'Invitation sent to {{person}}'),
  member_removed: text('crm:team.removed', 'Removed {{person}}'),
  workspace_renamed: text('crm:team.renamed', 'Workspace renamed to {{name}}'),
}

it.each([
  ['invitation_sent', { invited_email: 'bo@kiln.example', email: 'x' }, 'Invitation sent to bo@kiln.example'],
  ['member_removed', { email: 'bo@kiln.example' }, 'Removed bo@kiln.example'],
  ['member_removed', {}, 'Removed team member'],
  ['workspace_renamed', {}, 'Workspace renamed to new name'],
  ['deal_stage_changed', null, 'Deal Stage Changed'],
])('reads %s of the log as people say it', (action, details, words) => {
  expect(formatTeamActivityLabel(action, details, translations.t, log)).toBe(words)
})

it('colours what was won green, what failed red and what came in purple', () => {
  const actions = ['created', 'won', 'lost', 'csv_import_failed', 'csv_import_completed', 'updated']
  expect(actions.map(toneOfAction)).toEqual(['green', 'green', 'red', 'red', 'purple', 'neutral'])
})

it('says how long ago something was, also by a clock that runs behind', () => {
  const now = new Date('2026-05-14T12:00:00Z')
  const ago = (at: string) => timeSince(at, now, 'en')
  expect([ago('2026-05-14T11:42:00Z'), ago('2026-05-14T09:10:00Z'), ago('2026-05-01T12:00:00Z')]).toEqual([
    '18 minutes ago',
    '3 hours ago',
    '13 days ago',
  ])
  expect(ago('2026-05-14T12:05:00Z')).toBe('now')
})
