import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'

type QuotedMail = {
  fromName: string
  fromAddress: string
  date: string
  subject: string
  /** Clean markup. */
  html: string
}

const labels = {
  forward: text('comms:quote.forwarded', 'Forwarded message'),
  reply: text('comms:quote.original', 'Original message'),
}

/** The earlier message below an answer or a forwarded mail. Its first line tells programs where the own words end. */
export function buildQuotedBlock(message: QuotedMail, kind: 'forward' | 'reply'): string {
  const { t, language } = translations
  const label = t(labels[kind].key, labels[kind].english)
  const line = (name: string, value: string) => `<br><strong>${escapeMarkup(name)}</strong> ${escapeMarkup(value)}`
  const head = [
    `--- ${escapeMarkup(label)} ---`,
    line(t('comms:quote.from', 'From:'), `${message.fromName} <${message.fromAddress}>`),
    line(t('comms:quote.date', 'Date:'), new Date(message.date).toLocaleString(language)),
    line(t('comms:quote.subject', 'Subject:'), message.subject),
  ].join('')
  // Readers fold what an answer quotes. What is forwarded is what the mail is about.
  const type = kind === 'reply' ? ' type="cite"' : ''
  return `<br><div data-quoted="${kind}" style="margin-top:12px;padding-top:12px;border-top:1px solid #e0e0e0"><p style="margin:0 0 8px;font-size:12px;color:#666">${head}</p><blockquote${type} style="margin:0;padding-left:12px;border-left:3px solid #ccc;color:#555">${message.html}</blockquote></div>`
}
