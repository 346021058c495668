import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { isEmail } from '~/packages/core/people/isEmail'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { renderSignature, renderWithPolicies } from '~/shared/signatures/renderSignature'
import { SignatureEditorDialog } from '~/shared/signatures/SignatureEditorDialog'
import { SignatureOnDevice } from '~/shared/signatures/SignatureOnDevice'
import {
  toPersonalSignatureForm,
  type MailSignature,
  type PersonalSignatureForm,
  type SignatureTemplate,
} from '~/shared/signatures/signatures'
import { ownMailboxesQuery, saveOwnSignature, signaturePoliciesQuery } from '~/shared/signatures/signaturesData'
import { SignatureText } from '~/shared/signatures/SignatureText'
import { useSignatureContext } from '~/shared/signatures/useMailSignature'
import { useSignatureChange } from '~/shared/signatures/useSignatureChange'
import { Checkbox } from '~/shared/ui/Checkbox'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { readTypedLink } from '~/shared/writing/typedLink'
import { ProfileLines } from './ProfileLines'
import { SignaturePicture } from './SignaturePicture'

type Props = { signature?: MailSignature; templates: SignatureTemplate[]; onClose: () => void }

const everywhere = 'all'

/** Makes or changes a signature of one's own, beside what it will look like. */
export function SignatureDialog({ signature, templates, onClose }: Props) {
  const { t } = useTranslation('ui-settings')
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const [id] = useState(signature?.id ?? crypto.randomUUID())
  const [form, setForm] = useState(() => ({
    ...toPersonalSignatureForm(signature),
    ...(!signature && { name: t('signatures.mine', 'My signature') }),
  }))
  const [isChecked, setChecked] = useState(false)
  const { data: mailboxes = [] } = useQuery(ownMailboxesQuery(workspaceId))
  const mailbox = mailboxes.find((one) => one.id === form.mailbox_id) ?? mailboxes[0]
  const { data: policies = [] } = useQuery(signaturePoliciesQuery(workspaceId, mailbox?.id))
  const context = useSignatureContext(mailbox)
  const save = useSignatureChange(saveOwnSignature)
  const change = (changes: Partial<PersonalSignatureForm>) => setForm((now) => ({ ...now, ...changes }))

  const link = form.image_link_url.trim()
  const problems = {
    name: form.name.trim() ? undefined : t('signatures.nameMissing', 'Give it a name so that you can find it again'),
    link:
      link && !readTypedLink(link) ? t('signatures.wrongLink', 'Enter an address such as halden.example') : undefined,
    reply:
      form.reply_as_email && !isEmail(form.reply_as_email)
        ? t('signatures.wrongAddress', 'Enter an email address')
        : undefined,
    picture:
      form.source_type === 'image' && !form.image_url ? t('signatures.pictureMissing', 'Choose a picture') : undefined,
    template:
      form.source_type === 'template' && !form.template_id
        ? t('signatures.templateMissing', 'Choose a signature')
        : undefined,
  }
  const submit = () => {
    setChecked(true)
    if (Object.values(problems).some(Boolean)) return
    const row = {
      ...form,
      name: form.name.trim(),
      image_link_url: (link && readTypedLink(link)) || null,
      reply_as_email: form.reply_as_email?.trim() || null,
    }
    save.mutate({ ...row, id, workspace_id: workspaceId, user_id: userId }, { onSuccess: onClose })
  }
  const told: Partial<typeof problems> = isChecked ? problems : {}
  const templatesById = Object.fromEntries(templates.map((template) => [template.id, template]))
  const own = renderSignature({ ...form, image_link_url: readTypedLink(link) ?? '' }, { ...context, templatesById })
  return (
    <SignatureEditorDialog
      open
      onOpenChange={onClose}
      title={signature ? t('signatures.edit', 'Edit signature') : t('signatures.add', 'Add signature')}
      action={{ label: t('signatures.save', 'Save signature'), onClick: submit, loading: save.isPending }}
      preview={<SignatureOnDevice html={renderWithPolicies(own, policies, context)} />}
    >
      <TextField
        label={t('signatures.name', 'Name')}
        required
        value={form.name}
        problem={told.name}
        onChange={(name) => change({ name })}
      />
      <SegmentedRadioGroup
        label={t('signatures.source', 'Made from')}
        options={[
          { value: 'auto', label: t('signatures.fromProfile', 'Profile') },
          { value: 'html', label: t('signatures.ownText', 'Own text') },
          { value: 'image', label: t('signatures.picture', 'Picture') },
          ...(templates.length > 0 || form.source_type === 'template'
            ? [{ value: 'template' as const, label: t('signatures.fromCompany', 'Company') }]
            : []),
        ]}
        value={form.source_type}
        onChange={(source_type) => change({ source_type })}
      />
      {form.source_type === 'auto' && (
        <ProfileLines value={form.auto_config} onChange={(auto_config) => change({ auto_config })} />
      )}
      {form.source_type === 'html' && (
        <SignatureText value={form.body_html} onChange={(body_html) => change({ body_html })} />
      )}
      {form.source_type === 'image' && (
        <>
          <SignaturePicture
            value={form.image_url}
            problem={told.picture}
            onChange={(image_url) => change({ image_url })}
          />
          <TextField
            label={t('signatures.link', 'Where a click leads')}
            placeholder="halden.example"
            inputMode="url"
            autoCapitalize="none"
            value={form.image_link_url}
            problem={told.link}
            onChange={(image_link_url) => change({ image_link_url })}
          />
        </>
      )}
      {form.source_type === 'template' && (
        <Select
          label={t('signatures.template', 'Signature of the company')}
          options={templates.map((template) => ({ value: template.id, label: template.name }))}
          value={form.template_id}
          problem={told.template}
          onChange={(template_id) => change({ template_id })}
        />
      )}
      <div className="grid gap-2.5 border-t pt-4">
        <Checkbox
          label={t('signatures.onNew', 'On new emails')}
          value={form.use_on_new}
          onChange={(use_on_new) => change({ use_on_new })}
        />
        <Checkbox
          label={t('signatures.onReply', 'On replies')}
          value={form.use_on_reply}
          onChange={(use_on_reply) => change({ use_on_reply })}
        />
      </div>
      <div className="grid gap-4 sm:grid-cols-2">
        {mailboxes.length > 1 && (
          <Select
            label={t('signatures.mailbox', 'Mailbox')}
            options={[
              { value: everywhere, label: t('signatures.allMailboxes', 'All mailboxes') },
              ...mailboxes.map((one) => ({ value: one.id, label: one.email_address })),
            ]}
            value={form.mailbox_id ?? everywhere}
            onChange={(next) => change({ mailbox_id: next === everywhere ? null : next })}
          />
        )}
        <TextField
          label={t('signatures.replyTo', 'Replies go to')}
          placeholder={mailbox?.email_address}
          inputMode="email"
          autoCapitalize="none"
          value={form.reply_as_email ?? ''}
          problem={told.reply}
          onChange={(reply_as_email) => change({ reply_as_email })}
        />
      </div>
    </SignatureEditorDialog>
  )
}
