export default {
  'i18n.bookAMeeting': 'Avtal et møte',
  'mailSignatures.signaturePreview': 'Forhåndsvisning av signaturen',
}
