import { nestTexts } from '~/packages/core/languages/translationBundles'

export default nestTexts({
  'smartImport.importFromDocument': 'Hent fra dokument',
  'smartImport.failed': 'Filen kunne ikke leses. Prøv en annen, eller et bilde av den.',
  'smartImport.noAnswer': 'KI-en svarte ikke. Prøv igjen om litt',
  'smartImport.nothing': 'Fant ingenting til dette skjemaet i filen',
  'smartImport.choose': 'Velg hva du vil ta med. Du kan fortsatt endre det i skjemaet.',
  'smartImport.take': 'Ta med',
  'smartImport.takeField': 'Ta med {{field}}',
  'smartImport.noProvider': 'KI er ikke tilgjengelig her ennå',
  'smartImport.noProviderText': 'Dokumenter kan leses når den er det.',
  'smartImport.source': 'Fra «{{words}}»',
  'smartImport.typed': 'I skjemaet: {{value}}',
  'smartImport.others': 'Også i dette dokumentet. Opprette dem også?',
  'smartImport.document': 'Dokument',
  'smartImport.help': 'En PDF, et Word-dokument eller et bilde, for eksempel av et visittkort',
  'smartImport.reading': 'Leser dokumentet …',
})
