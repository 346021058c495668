/** In Norwegian, by the English words: those of the chat itself, and the sentences that never change among its answers. */
const norwegian: Record<string, string> = {
  'A colleague': 'En kollega',
  'A colleague has been told. You can go on writing.': 'En kollega har fått beskjed. Du kan skrive videre.',
  'An answer is on its way': 'Et svar er på vei',
  'Chat disabled by workspace admin.': 'Chatten er slått av av administratoren.',
  'Close chat': 'Lukk chatten',
  Conversation: 'Samtale',
  'Hello! How can I help you?': 'Hei! Hva kan jeg hjelpe deg med?',
  'I found nothing about that in what I know. A colleague can help you: leave your email address here, and we get back to you.':
    'Jeg fant ingenting om det i det jeg vet. En kollega kan hjelpe deg: legg igjen e-postadressen din her, så tar vi kontakt.',
  'I found nothing about that in what I know. A colleague can help you. We write to ':
    'Jeg fant ingenting om det i det jeg vet. En kollega kan hjelpe deg. Vi skriver til ',
  Message: 'Melding',
  'Open chat': 'Åpne chatten',
  'Read aloud': 'Les høyt',
  Send: 'Send',
  'Talk to a person': 'Snakk med et menneske',
  'Thank you, I have passed your address on. We write to ': 'Takk, jeg har gitt adressen din videre. Vi skriver til ',
  'The assistant answers again.': 'Assistenten svarer igjen.',
  'The connection was lost. New answers show once you write again.':
    'Forbindelsen ble brutt. Nye svar vises når du skriver igjen.',
  'This conversation has ended. Thank you.': 'Denne samtalen er avsluttet. Takk.',
  'This could not be read aloud': 'Dette kunne ikke leses høyt',
  'Too many messages. Please wait a moment.': 'For mange meldinger. Vent litt.',
  'Write a message': 'Skriv en melding',
  'Your message could not be sent. Please try again.': 'Meldingen kunne ikke sendes. Prøv igjen.',
}

/** In the language of the website around the chat, as far as it is known here. */
export function inWordsOfSite(english: string): string {
  if (!/^n[obn]\b/i.test(document.documentElement.lang)) return english
  const [, before = '', address = ''] = /^(.+ We write to )(\S+)\.$/.exec(english) ?? []
  if (norwegian[before]) return `${norwegian[before]}${address}.`
  return norwegian[english] ?? english.replace(/\n\nSource: ([^\n]+)$/, '\n\nKilde: $1')
}
