/*
 * Turns entries of the mail log into translated sentences. One table, `sentences`, maps each known
 * action to its wording and serves twice: filled with dots it gives the kinds to choose from, and
 * filled with the values of an entry it gives that entry's text. The caller supplies `nameOf`,
 * which turns the id of a person into a name.
 */
import { useDepartmentNames } from '~/modules/mail/services/useDepartmentNames'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { jsonObject } from '~/packages/db/jsonObject'
import type { MailAuditEntry } from './mailAdminData'

type Named = { address: string; department: string; person: string }

/** What an entry of the log says, and the kinds that there are. */
export function useAuditWords(nameOf: (id: string | null) => string) {
  const { t } = useTranslation('mailAdmin')
  // Partial, because an entry can name a department that is not among these; `wordsOf` then shows
  // the stored value itself.
  const departments: Partial<Record<string, string>> = useDepartmentNames()
  // Builds the whole table on each call, since the values are put in while translating. An action
  // without a line here is missing from `kinds` and appears in the log under its raw name.
  const sentences = (values: Named): Record<string, string> => ({
    message_sent: t('audit.messageSent', 'Wrote from {{address}}', values),
    mailbox_created: t('audit.mailboxCreated', 'Made the mailbox {{address}}', values),
    mailbox_changed: t('audit.mailboxChanged', 'Changed the mailbox {{address}}', values),
    mailbox_switched_off: t('audit.mailboxOff', 'Switched off the mailbox {{address}}', values),
    mailbox_switched_on: t('audit.mailboxOn', 'Switched on the mailbox {{address}}', values),
    mailbox_deleted: t('audit.mailboxDeleted', 'Deleted the mailbox {{address}}', values),
    group_created: t('audit.groupCreated', 'Made the group {{address}}', values),
    group_changed: t('audit.groupChanged', 'Changed the group {{address}}', values),
    group_deleted: t('audit.groupDeleted', 'Deleted the group {{address}}', values),
    alias_created: t('audit.aliasCreated', 'Added the address {{address}}', values),
    alias_deleted: t('audit.aliasDeleted', 'Removed the address {{address}}', values),
    domain_added: t('audit.domainAdded', 'Added the domain {{address}}', values),
    domain_removed: t('audit.domainRemoved', 'Removed the domain {{address}}', values),
    department_assigned: t('audit.departmentAssigned', 'Gave {{address}} to {{department}}', values),
    member_added: t('audit.memberAdded', 'Let {{person}} into {{address}}', values),
    member_changed: t('audit.memberChanged', 'Changed what {{person}} may do in {{address}}', values),
    member_removed: t('audit.memberRemoved', 'Took {{person}} out of {{address}}', values),
    department_unassigned: t('audit.departmentTaken', 'Took {{address}} from {{department}}', values),
  })
  return {
    /** Without what they were done with: "Made the mailbox …". */
    kinds: Object.entries(sentences({ address: '…', department: '…', person: '…' })).map(([value, label]) => ({
      value,
      label,
    })),
    wordsOf: ({ action, metadata, mailbox }: MailAuditEntry): string => {
      // The metadata is free JSON, so each value is checked to be a string before it is used.
      const { address, email_address, domain, department, person } = jsonObject(metadata)
      // The first string wins, and the joined mailbox comes last: { address: 7, domain: 'kiln' }
      // gives 'kiln', because 7 is no string.
      const named = [address, email_address, domain, mailbox?.email_address].find((one) => typeof one === 'string')
      const values = {
        address: String(named ?? t('audit.gone', 'a deleted mailbox')),
        department: typeof department === 'string' ? (departments[department] ?? department) : '',
        person: nameOf(typeof person === 'string' ? person : null),
      }
      return sentences(values)[action] ?? action
    },
  }
}
