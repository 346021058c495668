import { greeting } from '~/packages/core/documents/buildInvoiceEmailMessage'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import type { Letter } from '~/packages/core/languages/letterIn'
import { text } from '~/packages/core/text'

export type Branding = { logo_url?: string | null; primary_color?: string | null; company_name?: string | null }

const ink = '#0f172a'

/** The frame of each mail about shares. `content` is markup; what people have chosen for their brand is not trusted. */
export function wrapEquityEmailHtml(content: string, { logo_url, primary_color, company_name }: Branding): string {
  const color = primary_color && /^#(?:[\da-f]{3}){1,2}$/i.test(primary_color) ? primary_color : ink
  const name = escapeMarkup(company_name ?? '')
  const logo = logo_url?.startsWith('https://') ? escapeMarkup(logo_url) : ''
  const header = logo
    ? `<img src="${logo}" alt="${name || 'Logo'}" style="display:block;max-height:48px;margin-bottom:8px">`
    : name && `<div style="font-size:18px;font-weight:bold;color:${color}">${name}</div>`
  const footer = name && `<p style="margin-top:24px;font-size:12px;color:#94a3b8">${name}</p>`
  return `<div style="max-width:560px;font-family:Arial,Helvetica,sans-serif;color:${ink}"><div style="border-top:4px solid ${color};padding-top:16px">${header}</div>${content}${footer}</div>`
}

/** What a mail to the holder says of their grant, as it is stored. */
export type GrantVariables = {
  grantee_name: string
  /** "option", "rsu" or "warrant". */
  kind: string
  shares: string
  exercise_price: string
  grant_date: string
  vesting_start: string
}

const news = {
  option: text(
    'letters:grant.options',
    '{{company}} has granted you options. Please read the agreement about them and sign it.',
  ),
  rsu: text(
    'letters:grant.units',
    '{{company}} has granted you restricted stock units. Please read the agreement about them and sign it.',
  ),
  warrant: text(
    'letters:grant.warrants',
    '{{company}} has granted you warrants. Please read the agreement about them and sign it.',
  ),
}
const isKnown = (kind: string): kind is keyof typeof news => kind in news

type Mail = { subject: string; text: string; html: string }

/** The mail with which a holder gets the agreement about their grant. `notes` stand below the way to it. */
export function grantAgreementMail(
  grant: GrantVariables,
  branding: Branding,
  href: string,
  notes: string[],
  { t, tag, day }: Letter,
): Mail {
  const company = branding.company_name || t('letters:grant.company', 'your company')
  const [price, currency = ''] = grant.exercise_price.split(' ')
  const write = (value = '') => value && Number(value).toLocaleString(tag, { maximumFractionDigits: 10 })
  const facts = [
    [t('letters:grant.shares', 'Shares'), write(grant.shares)],
    [t('letters:grant.price', 'Exercise price'), `${write(price)} ${currency}`.trim()],
    [t('letters:grant.granted', 'Granted'), day(grant.grant_date)],
    [t('letters:grant.begins', 'Vesting begins'), day(grant.vesting_start)],
  ].filter(([, value]) => value)
  const hello = greeting(t, grant.grantee_name)
  const { key, english } = news[isKnown(grant.kind) ? grant.kind : 'option']
  const granted = t(key, english, { company })
  const paragraph = (words: string) => `<p>${escapeMarkup(words)}</p>`
  const rows = facts.map(
    ([name = '', value = '']) =>
      `<tr><td style="padding:4px 24px 4px 0;color:#64748b">${escapeMarkup(name)}</td><td>${escapeMarkup(value)}</td></tr>`,
  )
  const link = `<p style="margin:24px 0"><a href="${escapeMarkup(href)}" style="color:${ink};font-weight:bold">${escapeMarkup(t('letters:grant.read', 'Read and sign the agreement'))}</a></p>`
  const content = [
    paragraph(hello),
    paragraph(granted),
    `<table>${rows.join('')}</table>`,
    link,
    ...notes.map(paragraph),
  ]
  return {
    subject: t('letters:grant.subject', 'Your grant agreement from {{company}}', { company }),
    text: [hello, granted, facts.map((fact) => fact.join(': ')).join('\n'), href, ...notes].join('\n\n'),
    html: wrapEquityEmailHtml(content.join(''), branding),
  }
}
