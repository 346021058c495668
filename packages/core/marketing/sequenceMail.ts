import { replaceElements, replaceTags } from '~/packages/core/markup/replaceMarkup'
import { messageHtml } from './campaignMail'

export type SequenceBody = { body: string; body_format: string }

/** The text of one mail of a sequence as HTML. A whole page, as other programs save it, is taken out of its frame. */
export const sequenceHtml = ({ body, body_format }: SequenceBody): string =>
  body_format === 'html'
    ? replaceTags(
        replaceElements(body, 'title', () => ''),
        (tag) => (/^<(!doctype|\/?(html|head|body|meta)\b)/i.test(tag) ? '' : tag),
      ).trim()
    : messageHtml(body)
