import type { Translate } from '~/packages/core/translations'
import {
  CalendarDays,
  Building2,
  FileInput,
  Handshake,
  Mail,
  Phone,
  ReceiptText,
  StickyNote,
  UserRound,
  Users,
  type LucideIcon,
} from 'lucide-react'
import { text, type Text } from '~/packages/core/text'
import type { Database, Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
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
  note: { icon: StickyNote, label: text('crm:feed.note', 'Note'), plural: text('crm:feed.notes', 'Notes') },
  import: { icon: FileInput, label: text('crm:feed.import', 'Import'), plural: text('crm:feed.imports', 'Imports') },
  invoice: {
    icon: ReceiptText,
    label: text('crm:feed.invoice', 'Invoice'),
    plural: text('crm:feed.invoices', 'Invoices'),
  },
  team: { icon: Users, label: text('crm:feed.team', 'Team'), plural: text('crm:feed.teams', 'Team') },
}

/** Green for what began or was won, red for what is gone or went wrong. */
export function toneOfAction(action: string): Tone {
  if (action.includes('created') || action === 'won') return 'green'
  if (/deleted|failed|removed/.test(action) || action === 'lost') return 'red'
  return action.includes('import') ? 'purple' : 'neutral'
}

/** What the log of the workspace calls "member_removed", in words. */
export function formatTeamActivityLabel(action: string, given: Json, t: Translate): string {
  const details = jsonObject(given)
  const wordOf = (...fields: string[]) =>
    fields.map((field) => details[field]).find((value) => typeof value === 'string' && value !== '') as
      | string
      | undefined
  const nobody = t('crm:team.somebody', 'team member')
  const person = wordOf('invited_email', 'email') ?? nobody
  switch (action) {
    case 'hubspot_import_started':
      return t('crm:team.importStarted', 'HubSpot import started')
    case 'hubspot_import_completed':
      return t('crm:team.importCompleted', 'HubSpot import completed')
    case 'hubspot_import_failed':
      return t('crm:team.importFailed', 'HubSpot import failed')
    case 'hubspot_import_deleted':
      return t('crm:team.importDeleted', 'Import record deleted')
    case 'csv_import_completed':
      return t('crm:team.fileImported', 'Import completed')
    case 'csv_import_failed':
      return t('crm:team.fileNotImported', 'Import failed')
    case 'invoice_sent':
      return t('crm:team.invoiceSent', 'Invoice sent')
    case 'invoice_paid':
      return t('crm:team.invoicePaid', 'Invoice paid')
    case 'invitation_sent':
      return t('crm:team.invitationSent', 'Invitation sent to {{person}}', { person })
    case 'member_invited':
      return t('crm:team.invited', 'Invited {{person}}', { person })
    case 'member_removed':
      return t('crm:team.removed', 'Removed {{person}}', { person: wordOf('email') ?? nobody })
    case 'workspace_renamed':
      return t('crm:team.renamed', 'Workspace renamed to {{name}}', {
        name: wordOf('new_name') ?? t('crm:team.newName', 'new name'),
      })
    default:
      return action.replaceAll('_', ' ').replace(/(^|\s)\S/g, (letter) => letter.toUpperCase())
  }
}

/** "2 hours ago"; never ahead of the clock. */
export function timeSince(at: string, now: Date, locale: string): string {
  const minutes = Math.max(0, Math.round((now.getTime() - Date.parse(at)) / 60_000))
  const words = new Intl.RelativeTimeFormat(locale, { numeric: 'auto' })
  if (minutes < 60) return words.format(-minutes, 'minute')
  if (minutes < 24 * 60) return words.format(-Math.round(minutes / 60), 'hour')
  const days = Math.round(minutes / (24 * 60))
  if (days < 30) return words.format(-days, 'day')
  return days < 365 ? words.format(-Math.round(days / 30), 'month') : words.format(-Math.round(days / 365), 'year')
}
