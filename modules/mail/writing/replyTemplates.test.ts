import { expect, it } from 'vitest'
import { DEFAULT_VOICE_PROFILE } from '~/modules/mail/services/voiceProfile'
import { classifyReplyIntent, templateReply } from './replyTemplates'
import { extractSignaturePhrases } from './voice/signaturePhrases'

it.each([
  ['Could we schedule a call?', 'meeting'],
  ['Is there any update?', 'question'],
  ['Is there any update', 'update'],
  ['I follow-up on the plates', 'followup'],
  ['The plates are blue', 'generic'],
])('takes “%s” for a mail of the kind %s', (body, intent) =>
  expect(classifyReplyIntent({ subject: '', body })).toBe(intent),
)

it('puts a reply together that says who writes, what holds, and nothing that is still to be filled in', () => {
  const content = `Plates cost 28 euros. ${'All of them are glazed by hand. '.repeat(6)}`
  const voice = {
    ...DEFAULT_VOICE_PROFILE,
    role: 'Founder',
    customPhrases: ['Greetings to {{ company }} and you, {{name}}'],
    knowledgeBaseEnabled: true,
    knowledgeBase: [
      { category: 'hours' as const, content: 'Open until 17' },
      { category: 'prices' as const, content },
    ],
  }
  const mail = { subject: 'Plates', body: 'Which prices do plates have', senderName: 'Ingrid Solberg' }
  expect(templateReply(mail, voice).split('\n\n')).toEqual([
    'Dear Ingrid,',
    'Thank you for your message.',
    'Greetings to and you, Ingrid',
    `Based on our prices: ${content.slice(0, 150)}...`,
    'Kind regards,\nMe\nFounder',
  ])
})

it('learns the phrases that come back in sent mail, and nothing from greetings', () => {
  const mail = (body: string, folder = 'sent') => ({ folder, from_name: null, body })
  const often = 'Come by the studio whenever you like'
  const sent = [mail(`Hello\n${often}!\nYour 14 plates left on Monday`), mail(`- ${often}.\nKind regards`)]
  expect(extractSignaturePhrases([...sent, mail('We never said this ourselves', 'inbox')])).toEqual([
    often,
    'Your 14 plates left on Monday',
  ])
  expect(extractSignaturePhrases([mail('Best regards\nKind regards')])).toEqual([])
})
