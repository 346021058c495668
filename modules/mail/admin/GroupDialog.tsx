/*
 * Edits a mail group, or makes one when no group is passed. The stored address is split into local
 * part and domain for the form, and joined again on submit, when the rest of the form goes along
 * to the save_group mutation. Success closes the dialog; a failure leaves it open with the reason
 * under the fields. The form takes its start values from the group, so the caller has to remount
 * the dialog to show another one.
 */
import { useQuery } from '@tanstack/react-query'
import { mailboxDomainsQuery } from '~/modules/mail/services/mailDomains'
import { isLocalPart } from '~/modules/mail/services/useNewMailbox'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isEmail } from '~/packages/core/people/isEmail'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { reasonOf } from '~/shared/notices/reasonOf'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { Problem } from '~/shared/ui/Problem'
import { Select } from '~/shared/ui/Select'
import { Switch } from '~/shared/ui/Switch'
import { TagInput } from '~/shared/ui/TagInput'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { AddressField } from './AddressField'
import type { MailGroup } from './mailAdminData'
import { useMailAdmin } from './useMailAdmin'
import { useSenderNames, type AllowedSenders } from './useSenderNames'

/** A group with its address, its people, and who may write to it. */
export function GroupDialog({ group, onClose }: { group?: MailGroup; onClose: () => void }) {
  const { t } = useTranslation('mailAdmin')
  // An empty list stands in until the domains load, so the code below can index and search it at
  // once.
  const { data: domains = [] } = useQuery(mailboxDomainsQuery(useWorkspaceId()))
  const people = useWorkspacePeople()
  const senders = useSenderNames()
  const save = useMailAdmin('save_group')
  // For an existing group, "team" before the @ becomes local and what follows becomes ownDomain.
  // For a new one the empty array leaves local as '' and ownDomain undefined, which lets the
  // default domain step in.
  const [local = '', ownDomain] = group?.email_address.split('@') ?? []
  // Each check yields false when the field is fine and a message otherwise. Colleagues and
  // outsiders count together: no colleagues and one outsider gives 0 + 1, which passes, while 0 +
  // 0 puts the message on the colleagues field. An empty outsider list passes its own check,
  // because every() is true for no entries. The reply text is required just while the switch is
  // on, as its field is hidden otherwise.
  const { values, change, field, check } = useForm(
    {
      name: group?.name ?? '',
      local,
      domain: ownDomain,
      memberIds: group?.member_ids ?? [],
      externalMembers: group?.external_members ?? [],
      description: group?.description ?? '',
      allowedSenders: (group?.allowed_senders ?? 'anyone') as AllowedSenders,
      autoReplyEnabled: group?.auto_reply_enabled ?? false,
      autoReplyMessage: group?.auto_reply_message ?? '',
    },
    (typed) => ({
      name: !typed.name.trim() && t('groups.nameless', 'Give the group a name'),
      local: !isLocalPart(typed.local.trim()) && t('comms:localProblem', 'Write the part before the @'),
      memberIds:
        typed.memberIds.length + typed.externalMembers.length === 0 && t('groups.nobody', 'Add at least one person'),
      externalMembers:
        !typed.externalMembers.every(isEmail) && t('groups.wrongAddress', 'One of these is not an email address'),
      autoReplyMessage:
        typed.autoReplyEnabled && !typed.autoReplyMessage.trim() && t('groups.noReply', 'Write what the reply says'),
    }),
  )
  // A group keeps its own domain even if the loaded list lacks it; the address field below then
  // gets that domain put in front of the list, so the current value remains among the choices.
  const domain = values.domain ?? domains[0]
  const submit = () => {
    if (!domain || !check()) return
    // Here name is the local part of the address, not the name of the group, which stays in
    // written. Local and domain are taken out because the mutation gets them joined as
    // emailAddress. A reply text typed before the switch went off is still sent.
    const { local: name, domain: _, ...written } = values
    // " Sales " is stored as "sales" before the @, so the same address typed with other capitals
    // or stray spaces comes out equal.
    const emailAddress = `${name.trim().toLowerCase()}@${domain}`
    // A new group goes out with id undefined, an existing one with its own id. Closing waits for
    // success, so typed values survive a failed save.
    save.mutate({ group: { ...written, id: group?.id, emailAddress } }, { onSuccess: onClose })
  }
  return (
    <Dialog
      title={group?.name ?? t('groups.new', 'New Group')}
      onClose={onClose}
      action={{
        label: group ? t('common:save', 'Save') : t('groups.create', 'Create group'),
        onClick: submit,
        loading: save.isPending,
        disabled: !domain,
      }}
    >
      <div className="grid gap-4">
        <TextField {...field('name')} label={t('groups.name', 'Name')} required />
        <AddressField
          local={field('local')}
          domain={domain}
          domains={domain && !domains.includes(domain) ? [domain, ...domains] : domains}
          onDomain={(next) => change({ domain: next })}
        />
        <PersonPicker {...field('memberIds')} multiple label={t('groups.colleaguesIn', 'Colleagues')} people={people} />
        <TagInput
          {...field('externalMembers')}
          label={t('groups.outside', 'People outside')}
          help={t('groups.outsideHelp', 'By their email addresses. They get the email from the address of the group')}
        />
        <Select {...field('allowedSenders')} label={t('groups.senders', 'Who may write')} options={senders} />
        <TextField {...field('description')} label={t('groups.description', 'What it is for')} />
        <Switch
          {...field('autoReplyEnabled')}
          label={t('groups.autoReply', 'Reply by itself')}
          help={t('groups.autoReplyHelp', 'Once a day to each person who writes')}
        />
        {values.autoReplyEnabled && (
          <Textarea {...field('autoReplyMessage')} label={t('groups.reply', 'The reply')} required />
        )}
        {save.error && <Problem>{reasonOf(save.error)}</Problem>}
      </div>
    </Dialog>
  )
}
