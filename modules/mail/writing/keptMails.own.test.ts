import { afterEach, expect, it, vi } from 'vitest'
import { withQuote } from '~/packages/core/mail/quoteBlock'
import { localText } from '~/packages/db/textStore'
import { forgetMail, keepMail, keptMail, openMailOf } from './keptMails'

afterEach(() => vi.restoreAllMocks())

const asked = { id: 'a', workspaceId: 'w', to: 'ingrid@nordhem.example', quote: '<table>14</table>' }
const mailOf = (text: string) => ({
  to: [asked.to],
  cc: [],
  bcc: [],
  subject: 'Plates',
  bodyHtml: withQuote(text, asked.quote),
  draftId: 'd',
})

it('keeps a mail with what it quotes, and writes the quotation once', () => {
  const set = vi.spyOn(localText, 'set')
  keepMail(asked, mailOf('<p>One</p>'))
  keepMail(asked, mailOf('<p>Two</p>'))
  expect(set.mock.calls.filter(([, value]) => value.includes('table'))).toHaveLength(1)
  expect(keptMail(openMailOf('w') ?? asked)).toEqual(mailOf('<p>Two</p>'))
  forgetMail(asked)
  expect(localStorage).toHaveLength(1)
})

it('keeps an answer to all apart from one to the sender', () => {
  const answer = { ...asked, answers: { id: 'm', header: null, threadId: null } }
  keepMail({ ...answer, cc: 'bo@kiln.example' }, mailOf('<p>Hello all</p>'))
  expect(keptMail(answer)).toBeUndefined()
})

it('keeps a mail to some apart from one to others whose addresses nobody sees', () => {
  keepMail({ ...asked, bcc: 'bo@kiln.example' }, mailOf('<p>Hello guests</p>'))
  expect(keptMail({ ...asked, bcc: 'aiko@kiln.example' })).toBeUndefined()
})

it('keeps no older version where the browser has no room for the newest', () => {
  keepMail(asked, mailOf('<p>One</p>'))
  vi.spyOn(localText, 'set').mockReturnValueOnce(false)
  keepMail(asked, mailOf('<p>Two</p>'))
  expect(keptMail(asked)).toBeUndefined()
})
