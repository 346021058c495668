import type { Database } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

type Tables = Database['public']['Tables']
export type MailSignature = Tables['mail_signatures']['Row']
export type SignatureTemplate = Tables['workspace_signature_templates']['Row']

export const signatureSources = ['auto', 'html', 'image', 'template'] as const
export type SignatureSource = (typeof signatureSources)[number]

/** How a signature of the company takes part: offered as a choice, or around or in place of everybody's own. */
export const enforceModes = ['recommended', 'prepend', 'append', 'forced'] as const
export type EnforceMode = (typeof enforceModes)[number]

/** What the layout from the profile shows besides the name. */
export const defaultAutoConfig = {
  photo: false,
  job_title: true,
  company: true,
  address: false,
  phone: true,
  email: true,
  website: false,
  meeting_link: true,
  linkedin_url: true,
}

export type AutoConfig = typeof defaultAutoConfig

const known = <Value extends string>(values: readonly Value[], value: string, usual: Value): Value =>
  values.find((one) => one === value) ?? usual

/** What a person fills in for a signature of their own. */
export function toPersonalSignatureForm(signature?: MailSignature) {
  return {
    name: signature?.name ?? 'My signature',
    scope: signature?.scope ?? 'personal',
    source_type: known(signatureSources, signature?.source_type ?? '', 'auto'),
    body_html: signature?.body_html ?? '',
    image_url: signature?.image_url ?? '',
    image_link_url: signature?.image_link_url ?? '',
    template_id: signature?.template_id ?? null,
    mailbox_id: signature?.mailbox_id ?? null,
    reply_as_email: signature?.reply_as_email ?? null,
    is_default: signature?.is_default ?? false,
    is_active: signature?.is_active ?? true,
    use_on_reply: signature?.use_on_reply ?? true,
    use_on_new: signature?.use_on_new ?? true,
    auto_config: { ...defaultAutoConfig, ...(jsonObject(signature?.auto_config) as Partial<AutoConfig>) },
  }
}

export type PersonalSignatureForm = ReturnType<typeof toPersonalSignatureForm>

const defaultTemplate = '<p><strong>{{full_name}}</strong><br>{{job_title}}<br>{{company}}<br>{{phone}}</p>'

/** What an administrator fills in for a signature of the company. */
export function toWorkspaceSignatureForm(template?: SignatureTemplate) {
  return {
    name: template?.name ?? 'Workspace signature',
    description: template?.description ?? '',
    body_html: template?.body_html ?? defaultTemplate,
    preview_image: template?.preview_image ?? null,
    enforce_mode: known(enforceModes, template?.enforce_mode ?? '', 'recommended'),
    applies_to_mailbox_ids: template?.applies_to_mailbox_ids ?? [],
    applies_to_group_ids: template?.applies_to_group_ids ?? [],
    applies_to_user_ids: template?.applies_to_user_ids ?? [],
    is_active: template?.is_active ?? true,
    sort_order: template?.sort_order ?? 0,
  }
}

export type WorkspaceSignatureForm = ReturnType<typeof toWorkspaceSignatureForm>

type Use = Pick<MailSignature, 'is_default' | 'is_active' | 'mailbox_id' | 'use_on_new' | 'use_on_reply'>

/** The signature for a mail: one of its mailbox before the default one before any other; nothing where none is for it. */
export function signatureFor<Signature extends Use>(
  signatures: Signature[],
  { mailboxId, isReply = false }: { mailboxId?: string; isReply?: boolean },
): Signature | undefined {
  const fitting = signatures.filter(
    (one) =>
      one.is_active && (isReply ? one.use_on_reply : one.use_on_new) && [null, mailboxId].includes(one.mailbox_id),
  )
  return fitting.find((one) => one.mailbox_id) ?? fitting.find((one) => one.is_default) ?? fitting[0]
}
