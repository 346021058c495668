import { messageHtml } from './campaignMail'

export type SequenceBody = { body: string; body_format: string }

/** The text of one mail of a sequence as HTML. A whole page, as other programs save it, is taken out of its frame. */
export const sequenceHtml = ({ body, body_format }: SequenceBody): string =>
  body_format === 'html'
    ? body
        .replace(/<title\b[^>]*>[\s\S]*?<\/title>/gi, '')
        .replace(/<!doctype[^>]*>|<\/?(html|head|body|meta)\b[^>]*>/gi, '')
        .trim()
    : messageHtml(body)
