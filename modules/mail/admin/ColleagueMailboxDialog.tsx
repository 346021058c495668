/*
 * Takes a colleague's id and name and has a personal mailbox made for them. The name suggests the
 * part before the @, the loaded domain list supplies the rest, and the button hands the joined
 * address to the create mutation from useNewMailbox. That hook also receives onClose and onMade,
 * so this component calls neither after a submit; it just shows the failure text that the hook
 * returns.
 */
import { useQuery } from '@tanstack/react-query'
import { addressFromName } from '~/modules/mail/services/addressFromName'
import { mailboxDomainsQuery } from '~/modules/mail/services/mailDomains'
import { isLocalPart, useNewMailbox } from '~/modules/mail/services/useNewMailbox'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { AddressField } from './AddressField'

type Props = { person: { id: string; name: string }; onClose: () => void; onMade: () => void }

/** A first mailbox for a colleague, with the address that their name suggests. */
export function ColleagueMailboxDialog({ person, onClose, onMade }: Props) {
  const { t } = useTranslation('mailAdmin')
  const { data: domains = [] } = useQuery(mailboxDomainsQuery(useWorkspaceId()))
  // The domain starts undefined because the list may not have arrived when the form is set up. The
  // check gives false for a good local part and a message for a bad one.
  const { values, change, field, check } = useForm(
    { local: addressFromName(person.name), domain: undefined as string | undefined },
    ({ local }) => ({
      local: !isLocalPart(local.trim()) && t('comms:localProblem', 'Write the part before the @'),
    }),
  )
  // Worked out on each render, so the first domain fills in as soon as the list loads, while a
  // choice by the administrator wins over it. With no domains it stays undefined, which disables
  // the button.
  const domain = values.domain ?? domains[0]
  const { create, failure } = useNewMailbox({ onClose, onMade })
  const submit = () => {
    // Without this test a missing domain would be written into the address as the word
    // "undefined".
    if (!domain || !check()) return
    create.mutate({
      emailAddress: `${values.local.trim().toLowerCase()}@${domain}`,
      displayName: person.name,
      mailboxType: 'personal',
      userId: person.id,
    })
  }
  return (
    <Dialog
      title={t('members.mailboxFor', 'A mailbox for {{name}}', { name: person.name })}
      onClose={onClose}
      action={{
        label: t('comms:createMailbox', 'Create mailbox'),
        onClick: submit,
        loading: create.isPending,
        disabled: !domain,
      }}
    >
      <AddressField
        local={field('local')}
        domain={domain}
        domains={domains}
        onDomain={(next) => change({ domain: next })}
      />
      {failure && (
        <p role="alert" className="mt-4 text-sm text-red-text">
          {failure}
        </p>
      )}
    </Dialog>
  )
}
