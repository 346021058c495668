import type { Letter } from '~/packages/core/languages/letterIn'

/** What the chat on a website says by itself, by its English words. In English it knows them. */
export function widgetWords({ language, t }: Letter): Record<string, string> | undefined {
  if (language === 'en') return undefined
  const lost = t('letters:chat.lost', 'The connection to the server was lost.')
  return {
    'A colleague': t('letters:chat.colleague', 'A colleague'),
    'A colleague has been told. You can go on writing.': t(
      'letters:chat.told',
      'A colleague has been told. You can go on writing.',
    ),
    'An answer is on its way': t('letters:chat.waiting', 'An answer is on its way'),
    'Chat disabled by workspace admin.': t('letters:chat.closed', 'This chat is closed at the moment.'),
    'Close chat': t('letters:chat.close', 'Close'),
    Conversation: t('letters:chat.conversation', 'Conversation'),
    'Hello! How can I help you?': t('letters:chat.hello', 'Hello! How can I help you?'),
    Message: t('letters:chat.message', 'Message'),
    'Open chat': t('letters:chat.open', 'Open the chat'),
    'Read aloud': t('letters:chat.aloud', 'Read aloud'),
    Send: t('letters:chat.send', 'Send'),
    Source: t('letters:chat.source', 'Source'),
    'Talk to a person': t('letters:chat.person', 'Talk to a person'),
    'The assistant answers again.': t('letters:chat.back', 'The assistant answers again.'),
    'The connection was lost. New answers show once you write again.': lost,
    'This conversation has ended. Thank you.': t('letters:chat.ended', 'This conversation has ended. Thank you.'),
    'This could not be read aloud': t('letters:chat.silent', 'This answer could not be read aloud'),
    'Too many messages. Please wait a moment.': t('letters:chat.tooMany', 'Too many messages. Wait a minute'),
    'Write a message': t('letters:chat.write', 'Write a message'),
    'Your message could not be sent. Please try again.': t('letters:chat.unsent', 'This message could not be sent'),
  }
}
