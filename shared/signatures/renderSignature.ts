import { composeSignatures, type SignaturePolicy } from '~/packages/core/mail/composeSignatures'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { fillSignature, mailAddressOf } from '~/packages/core/mail/fillSignature'
import {
  buildSignatureVariables,
  type SignatureProfile,
  type SignatureVariables,
} from '~/packages/core/mail/signatureVariables'
import { jsonObject } from '~/packages/db/jsonObject'
import { cleanMailHtml } from '~/shared/markup/cleanMarkup'
import { readColor } from '~/packages/core/brand/readColor'
import { buildEmailSignatureHtml } from './emailSignature'
import { defaultAutoConfig, type MailSignature, type SignatureTemplate } from './signatures'

export type SignatureBrand = { primary_color?: string | null }

type Context = {
  profile: SignatureProfile
  mailboxEmail?: string | null
  mailboxDisplayName?: string | null
  tagline?: string | null
  templatesById?: Partial<Record<string, Pick<SignatureTemplate, 'body_html'>>>
  brand?: SignatureBrand
}

const picture = (address: string, style: string) =>
  /^https?:/i.test(address) ? `<img src="${escapeMarkup(address)}" alt="" style="${style}">` : ''

function automatic(variables: SignatureVariables, stored: MailSignature['auto_config'], brand: SignatureBrand): string {
  const shown: Record<string, unknown> = { ...defaultAutoConfig, ...jsonObject(stored) }
  const words = Object.fromEntries(Object.entries(variables).filter(([name]) => shown[name] === true))
  const color = readColor(brand.primary_color ?? '')?.slice(0, 7)
  const lines = buildEmailSignatureHtml({ ...words, display_name: variables.full_name }, color)
  const photo =
    shown.photo === true
      ? picture(variables.avatar_url, 'display:block;width:56px;height:56px;border-radius:50%;margin:0 0 8px')
      : ''
  return photo + lines
}

function imageSignature({ image_url, image_link_url }: Pick<MailSignature, 'image_url' | 'image_link_url'>): string {
  const image = picture(image_url?.trim() ?? '', 'display:block;max-width:100%;height:auto;border:0')
  const target = mailAddressOf(image_link_url ?? '')
  return image && target ? `<a href="${escapeMarkup(target)}">${image}</a>` : image
}

type Signature = Pick<
  MailSignature,
  'source_type' | 'image_url' | 'image_link_url' | 'body_html' | 'template_id' | 'auto_config'
>

/** A signature as it stands in a mail, with the person's data. Whatever is missing stays empty. */
export function renderSignature(signature: Signature, { profile, templatesById, brand = {}, ...words }: Context) {
  const variables = buildSignatureVariables(profile, words)
  const { source_type, body_html, template_id, auto_config } = signature
  const markup: Partial<Record<string, () => string>> = {
    image: () => imageSignature(signature),
    html: () => fillSignature(body_html ?? '', variables),
    template: () => fillSignature(templatesById?.[template_id ?? '']?.body_html ?? '', variables),
    auto: () => automatic(variables, auto_config, brand),
  }
  return cleanMailHtml(markup[source_type]?.() ?? '')
}

/** The whole signature of a mail: the person's own, with what the company adds. */
export const renderWithPolicies = (own: string, policies: SignaturePolicy[], { profile, ...words }: Context): string =>
  cleanMailHtml(composeSignatures(own, policies, buildSignatureVariables(profile, words)))
