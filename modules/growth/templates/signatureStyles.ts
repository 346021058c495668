import { text, type Text } from '~/packages/core/text'

export type SignatureStyle = { id: string; name: Text; html: string }

const when = (path: string, content: string) => `{{#if ${path}}}${content}{{/if}}`
const logo = (style: string) =>
  when('brand.logo_url', `<img src="{{brand.logo_url}}" alt="{{company.legal_name}}" height="32" style="${style}">`)
const name = `<strong style="color:{{brand.primary_color}};font-size:15px">{{sender.name}}</strong>`
/** What is not known leaves no gap. */
const facts = (before: string, paths = ['email', 'phone', 'website']) => {
  const all: Record<string, string> = {
    email: when(
      'sender.email',
      `${before}<a href="mailto:{{sender.email}}" style="color:#444;text-decoration:none">{{sender.email}}</a>`,
    ),
    phone: when(
      'sender.phone',
      `${before}<a href="tel:{{sender.phone}}" style="color:#444;text-decoration:none">{{sender.phone}}</a>`,
    ),
    website: when('company.website', `${before}{{company.website}}`),
  }
  return paths.map((path) => all[path]).join('')
}
const block = (content: string, style = '') =>
  `<table cellpadding="0" cellspacing="0" style="font-family:Arial,Helvetica,sans-serif;font-size:13px;line-height:1.5;color:#444;${style}"><tr>${content}</tr></table>`

/** Mail signatures in the look of the company. */
export const signatureStyles: SignatureStyle[] = [
  {
    id: 'modern',
    name: text('proposals:signatures.line', 'With a line'),
    html: block(
      `<td style="border-left:3px solid {{brand.primary_color}};padding-left:14px">${name}<br>{{company.legal_name}}${facts('<br>')}</td>`,
    ),
  },
  {
    id: 'executive',
    name: text('proposals:signatures.logo', 'With the logo'),
    html: block(
      `<td style="padding-right:18px;vertical-align:middle">${logo('display:block;height:32px;width:auto')}</td><td>${name}${facts('<br>')}</td>`,
    ),
  },
  {
    id: 'classic',
    name: text('proposals:signatures.below', 'Logo below'),
    html: block(
      `<td>${name}<br>{{company.legal_name}}${facts(' · ')}<br>${logo('display:block;margin-top:12px;height:32px;width:auto')}</td>`,
    ),
  },
  {
    id: 'slate',
    name: text('proposals:signatures.plain', 'Plain'),
    html: block(`<td>{{sender.name}}<br>{{company.legal_name}}${facts('<br>', ['email', 'phone'])}</td>`),
  },
]
