/*
 * Offers a personal mailbox with name and address already filled in from the profile. The form
 * stores just what was typed; `read` merges that with the suggestions and tidies it, and both the
 * check and the creation use its result. The dialog can also lead to another kind of mailbox or to
 * connecting an account that exists elsewhere.
 */
import { useQuery } from '@tanstack/react-query'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useProfile } from '~/packages/core/people/useProfile'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { Problem } from '~/shared/ui/Problem'
import { TextField } from '~/shared/ui/TextField'
import { addressFromName } from '~/modules/mail/services/addressFromName'
import { mailboxDomainsQuery } from '~/modules/mail/services/mailDomains'
import { isLocalPart, type NewMailboxProps, useNewMailbox } from '~/modules/mail/services/useNewMailbox'

const ConnectChoices = promptPart(() =>
  import('~/modules/mail/accounts/ConnectChoices').then((file) => file.ConnectChoices),
)

/** A mailbox of one's own, ready to be made with one click. */
export function FirstMailboxDialog({ onOther, ...props }: NewMailboxProps & { onOther?: () => void }) {
  const { t } = useTranslation('comms')
  const { profile } = useProfile(useUserId())
  // The first domain of the workspace is used. Until there is one, the button is disabled and no
  // full address is shown under the field.
  const { data: [domain] = [] } = useQuery(mailboxDomainsQuery(useWorkspaceId()))
  const { create, failure } = useNewMailbox(props)
  const fullName = profile?.display_name ?? ''
  // `??` tells untouched from emptied: undefined takes the suggestion, while an emptied field
  // stays empty and does not fill itself again. A typed " Sales " becomes "sales" as the address
  // part, but "Sales" as the name.
  const read = (typed: { local?: string; name?: string }) => ({
    local: (typed.local ?? addressFromName(fullName)).trim().toLowerCase(),
    name: (typed.name ?? fullName).trim(),
  })
  // Both start as undefined and not as the suggestion, since the profile may arrive after the
  // first render; the fields then pick up the name by themselves. The check runs on the tidied
  // value, so spaces around it or capitals are no problem by themselves.
  const { values, change, field, check } = useForm(
    { local: undefined as string | undefined, name: undefined as string | undefined },
    (typed) => ({ local: !isLocalPart(read(typed).local) && t('localProblem', 'Write the part before the @') }),
  )
  const { local, name } = read(values)
  // Stops without a domain, which would otherwise end up as the text "undefined" in the address,
  // and when the form check fails. An empty name is sent as undefined.
  const make = () => {
    if (!domain || !check()) return
    create.mutate({ emailAddress: `${local}@${domain}`, displayName: name || undefined, mailboxType: 'personal' })
  }
  return (
    <Dialog
      size="sm"
      title={t('firstMailbox', 'Your mailbox')}
      onClose={props.onClose}
      action={{
        label: t('createMailbox', 'Create mailbox'),
        onClick: make,
        loading: create.isPending,
        disabled: !domain,
      }}
    >
      <div className="grid gap-4">
        <TextField
          label={t('displayName', 'Name')}
          value={values.name ?? fullName}
          onChange={(next) => change({ name: next })}
        />
        <TextField
          label={t('address', 'Address')}
          help={domain && `${local || '…'}@${domain}`}
          autoCapitalize="none"
          value={values.local ?? addressFromName(fullName)}
          onChange={(next) => change({ local: next })}
          problem={field('local').problem}
          required
        />
        {onOther && (
          <div>
            <Button variant="link" onClick={onOther}>
              {t('otherMailbox', 'For the team or a colleague')}
            </Button>
          </div>
        )}
        <ConnectChoices
          offer={t('connectAccount.instead', 'Or write with an address that you have elsewhere')}
          onConnected={props.onClose}
        />
        {failure && <Problem>{failure}</Problem>}
      </div>
    </Dialog>
  )
}
