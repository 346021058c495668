import { CircleCheck, CircleDashed, Clock, Megaphone } from 'lucide-react'
import { text, type Text } from '~/packages/core/text'
import type { States } from '~/shared/records/states'
import type { AnnouncementForm, AnnouncementState } from './announcementForm'

export const announcementStates: States<AnnouncementState> = {
  draft: { label: text('admin:announcements.draft', 'Draft'), icon: CircleDashed, tone: 'neutral' },
  planned: { label: text('admin:announcements.planned', 'Planned'), icon: Clock, tone: 'blue' },
  live: { label: text('admin:announcements.live', 'Live'), icon: Megaphone, tone: 'green' },
  over: { label: text('admin:announcements.over', 'Over'), icon: CircleCheck, tone: 'neutral' },
}

type Words<Value extends string> = Record<Value, Text>

export const placeWords: Words<AnnouncementForm['display_mode']> = {
  banner: text('admin:announcements.banner', 'Banner above the page'),
  notification: text('admin:announcements.notification', 'In Catch Up'),
  site_down: text('admin:announcements.siteDown', 'Site down, in place of everything'),
  whats_new: text('admin:announcements.whatsNew', 'What’s new, in the help'),
}

export const kindWords: Words<AnnouncementForm['type']> = {
  info: text('admin:announcements.info', 'Information'),
  feature: text('admin:announcements.feature', 'Something new'),
  maintenance: text('admin:announcements.maintenance', 'Maintenance'),
  warning: text('admin:announcements.warning', 'Warning'),
  critical: text('admin:announcements.critical', 'Critical'),
}

export const policyWords: Words<AnnouncementForm['dismiss_policy']> = {
  permanent: text('admin:announcements.permanent', 'Stays away once dismissed'),
  session: text('admin:announcements.session', 'Comes back with the next visit'),
  until_seen: text('admin:announcements.untilSeen', 'Shows once'),
  none: text('admin:announcements.none', 'Can’t be dismissed'),
}
