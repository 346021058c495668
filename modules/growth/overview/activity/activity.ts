import type { Translate } from '~/packages/core/translations'
import {
  CalendarDays,
  Building2,
  FileInput,
  Handshake,
  Mail,
  MessageCircleQuestionMark,
  Phone,
  ReceiptText,
  StickyNote,
  UserRound,
  Users,
  type LucideIcon,
} from 'lucide-react'
import { text, type Text } from '~/packages/core/text'
import type { Database, Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import type { Tone } from '~/shared/ui/tones'

/** One thing that happened with customers or in the team. */
export type ActivityItem = Database['public']['Functions']['customer_activity']['Returns'][number]

/** The kinds that a person can hide, each as one and as many. */
export const activityTypes: Record<string, { icon: LucideIcon; label: Text; plural: Text }> = {
  contact: {
    icon: UserRound,
    label: text('crm:feed.contact', 'Contact'),
    plural: text('crm:feed.contacts', 'Contacts'),
  },
  company: {
    icon: Building2,
    label: text('crm:feed.company', 'Company'),
    plural: text('crm:feed.companies', 'Companies'),
  },
  deal: { icon: Handshake, label: text('crm:feed.deal', 'Deal'), plural: text('crm:feed.deals', 'Deals') },
  email: { icon: Mail, label: text('crm:feed.email', 'Email'), plural: text('crm:feed.emails', 'Emails') },
  call: { icon: Phone, label: text('crm:feed.call', 'Call'), plural: text('crm:feed.calls', 'Calls') },
  meeting: {
    icon: CalendarDays,
    label: text('crm:feed.meeting', 'Meeting'),
    plural: text('crm:feed.meetings', 'Meetings'),
  },
  request: {
    icon: MessageCircleQuestionMark,
    label: text('crm:feed.request', 'Request'),
    plural: text('crm:feed.requests', 'Requests'),
  },
  note: { icon: StickyNote, label: text('crm:feed.note', 'Note'), plural: text('crm:feed.notes', 'Notes') },
  import: { icon: FileInput, label: text('crm:feed.import', 'Import'), plural: text('crm:feed.imports', 'Imports') },
  invoice: {
    icon: ReceiptText,
    // Orders, quotes and payments, too.
    label: text('crm:feed.finance', 'Finance'),
    plural: text('crm:feed.finance', 'Finance'),
  },
  team: { icon: Users, label: text('crm:feed.team', 'Team'), plural: text('crm:feed.teams', 'Team') },
}

/** Green for what began or was won, red for what is gone or went wrong. */
export function toneOfAction(action: string): Tone {
  if (action.includes('created') || action === 'won') return 'green'
  if (/deleted|failed|removed/.test(action) || action === 'lost') return 'red'
  return action.includes('import') ? 'purple' : 'neutral'
}

/** What the log of the workspace calls "member_removed", in the words of the feature that offers them. */
export function formatTeamActivityLabel(action: string, given: Json, t: Translate, log: Record<string, Text>): string {
  const details = jsonObject(given)
  const known = log[action]
  if (!known) return action.replaceAll('_', ' ').replace(/(^|\s)\S/g, (letter) => letter.toUpperCase())
  return t(known.key, known.english, {
    person: jsonText(details.invited_email) || jsonText(details.email) || t('crm:team.somebody', 'team member'),
    name: jsonText(details.new_name) || t('crm:team.newName', 'new name'),
  })
}
