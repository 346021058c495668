import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { teamMailboxesQuery } from '~/shared/mail/departmentMailboxes'
import { useInviteGroups } from '~/packages/core/people/useInviteGroups'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { renderSignature, renderWithPolicies } from '~/shared/signatures/renderSignature'
import { SignatureEditorDialog } from '~/shared/signatures/SignatureEditorDialog'
import { SignatureOnDevice } from '~/shared/signatures/SignatureOnDevice'
import {
  enforceModes,
  toPersonalSignatureForm,
  toWorkspaceSignatureForm,
  type SignatureTemplate,
  type WorkspaceSignatureForm,
} from '~/shared/signatures/signatures'
import { saveCompanySignatures, storeMailPicture } from '~/shared/signatures/signaturesData'
import { SignatureText } from '~/shared/signatures/SignatureText'
import { useSignatureContext } from '~/shared/signatures/useMailSignature'
import { useSignatureChange } from '~/shared/signatures/useSignatureChange'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import { TextField } from '~/shared/ui/TextField'
import { useModeNames } from './useModeNames'

type Props = {
  signature?: SignatureTemplate
  /** The place of a new one, after all others. */
  order: number
  onClose: () => void
}

/** Makes or changes a signature of the company, beside what it does to a person's own. */
export function CompanySignatureDialog({ signature, order, onClose }: Props) {
  const { t } = useTranslation('ui-settings')
  const workspaceId = useWorkspaceId()
  const [id] = useState(signature?.id ?? crypto.randomUUID())
  const [form, setForm] = useState(() => ({
    ...toWorkspaceSignatureForm(signature),
    ...(!signature && { name: t('signatures.ofWorkspace', 'Workspace signature'), sort_order: order }),
  }))
  const context = useSignatureContext()
  const modes = useModeNames()
  const people = useWorkspacePeople()
  const { groups } = useInviteGroups()
  const { data: mailboxes = [] } = useQuery(teamMailboxesQuery(workspaceId))
  const save = useSignatureChange(saveCompanySignatures)
  const change = (changes: Partial<WorkspaceSignatureForm>) => setForm((now) => ({ ...now, ...changes }))

  const name = form.name.trim()
  const submit = () => {
    const description = form.description.trim() || null
    if (name) save.mutate([{ ...form, name, description, id, workspace_id: workspaceId }], { onSuccess: onClose })
  }
  const isOffer = form.enforce_mode === 'recommended'
  const own = isOffer ? '' : renderSignature(toPersonalSignatureForm(), context)
  const preview = renderWithPolicies(own, [{ ...form, enforce_mode: isOffer ? 'append' : form.enforce_mode }], context)
  const everyone = t('signatures.everyone', 'Everyone')
  return (
    <SignatureEditorDialog
      open
      onOpenChange={onClose}
      title={signature ? t('signatures.edit', 'Edit signature') : t('signatures.add', 'Add signature')}
      action={{ label: t('signatures.save', 'Save signature'), onClick: submit, loading: save.isPending }}
      preview={<SignatureOnDevice html={preview} />}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <TextField
          label={t('signatures.name', 'Name')}
          required
          value={form.name}
          problem={name ? undefined : t('signatures.nameMissing', 'Give it a name so that you can find it again')}
          onChange={(next) => change({ name: next })}
        />
        <TextField
          label={t('signatures.description', 'Description')}
          value={form.description}
          onChange={(description) => change({ description })}
        />
      </div>
      <SignatureText
        value={form.body_html}
        onChange={(body_html) => change({ body_html })}
        storePicture={(picture) => storeMailPicture(workspaceId, picture)}
      />
      <RadioGroup
        label={t('signatures.mode', 'What it does')}
        options={enforceModes.map((mode) => ({
          value: mode,
          label: modes[mode]?.label ?? mode,
          note: modes[mode]?.note,
        }))}
        value={form.enforce_mode}
        onChange={(enforce_mode) => change({ enforce_mode })}
      />
      {!isOffer && (
        <fieldset className="grid gap-4 sm:grid-cols-2">
          <legend className="mb-3 text-sm text-muted-foreground">
            {t('signatures.targets', 'If you choose nobody below, it appears in everyone’s emails.')}
          </legend>
          <MultiSelect
            label={t('signatures.mailboxes', 'Only for mailboxes')}
            placeholder={everyone}
            options={mailboxes.map((mailbox) => ({ value: mailbox.id, label: mailbox.email_address }))}
            value={form.applies_to_mailbox_ids}
            onChange={(applies_to_mailbox_ids) => change({ applies_to_mailbox_ids })}
          />
          <MultiSelect
            label={t('signatures.groups', 'Only for groups')}
            placeholder={everyone}
            options={groups.map((group) => ({ value: group.id, label: group.name }))}
            value={form.applies_to_group_ids}
            onChange={(applies_to_group_ids) => change({ applies_to_group_ids })}
          />
          <PersonPicker
            multiple
            label={t('signatures.people', 'Only for people')}
            placeholder={everyone}
            people={people}
            value={form.applies_to_user_ids}
            onChange={(applies_to_user_ids) => change({ applies_to_user_ids })}
          />
        </fieldset>
      )}
    </SignatureEditorDialog>
  )
}
