import { useQuery } from '@tanstack/react-query'
import { mailboxDomainsQuery } from '~/modules/mail/services/mailDomains'
import { isLocalPart } from '~/modules/mail/services/useNewMailbox'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { reasonOf } from '~/shared/notices/reasonOf'
import { useForm } from '~/shared/records/useForm'
import { Combobox } from '~/shared/ui/Combobox'
import { Dialog } from '~/shared/ui/Dialog'
import { Problem } from '~/shared/ui/Problem'
import { AddressField } from './AddressField'
import { overviewQuery } from './mailAdminData'
import { useMailAdmin } from './useMailAdmin'

/** One more address for a mailbox. */
export function AliasDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('mailAdmin')
  const workspaceId = useWorkspaceId()
  const { data: domains = [] } = useQuery(mailboxDomainsQuery(workspaceId))
  const { data: overview } = useQuery(overviewQuery(workspaceId))
  const add = useMailAdmin('add_alias')
  const { values, change, field, check } = useForm(
    { local: '', domain: undefined as string | undefined, mailboxId: null as string | null },
    ({ local, mailboxId }) => ({
      local: !isLocalPart(local.trim()) && t('comms:localProblem', 'Write the part before the @'),
      mailboxId: !mailboxId && t('aliases.noMailbox', 'Choose the mailbox that gets the email'),
    }),
  )
  const domain = values.domain ?? domains[0]
  const submit = () => {
    if (!domain || !check()) return
    const alias = { emailAddress: `${values.local.trim().toLowerCase()}@${domain}`, mailboxId: values.mailboxId }
    add.mutate({ alias }, { onSuccess: onClose })
  }
  return (
    <Dialog
      title={t('aliases.new', 'New Address')}
      onClose={onClose}
      action={{ label: t('aliases.add', 'Add address'), onClick: submit, loading: add.isPending, disabled: !domain }}
    >
      <div className="grid gap-4">
        <AddressField
          local={field('local')}
          domain={domain}
          domains={domains}
          onDomain={(next) => change({ domain: next })}
        />
        <Combobox
          {...field('mailboxId')}
          label={t('aliases.mailbox', 'Mailbox')}
          required
          options={(overview?.mailboxes ?? []).map(({ id, email_address, display_name }) => ({
            value: id,
            label: email_address,
            note: display_name ?? undefined,
          }))}
        />
        {add.error && <Problem>{reasonOf(add.error)}</Problem>}
      </div>
    </Dialog>
  )
}
