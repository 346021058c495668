export default {
  'Write a subject and a message first': 'Skriv emne og tekst først',
  'Choose who gets this mail': 'Velg hvem som får denne e-posten',
  'Choose a time that is still to come': 'Velg et tidspunkt som ikke er passert',
  'You cannot send from this address': 'Du kan ikke sende fra denne adressen',
  'Nobody here can get this mail': 'Ingen her kan få denne e-posten',
  'You may not send this campaign': 'Du kan ikke sende denne kampanjen',
  'You may not stop this campaign': 'Du kan ikke stoppe denne kampanjen',
  'This campaign no longer exists': 'Kampanjen finnes ikke lenger',
  'This campaign has started. Nobody can change it any more': 'Kampanjen er startet. Ingen kan endre den lenger',
  'Senders need a domain that this workspace has verified':
    'Avsendere trenger et domene som arbeidsområdet har bekreftet',
  'That were many tests. Try again in an hour': 'Det ble mange tester. Prøv igjen om en time',
  'This is the mailbox of a colleague': 'Dette er postboksen til en kollega',
  'Tests go to colleagues only': 'Tester går bare til kolleger',
  'There is no address to write to': 'Det finnes ingen adresse å skrive til',
  'The AI provider gave no usable translation': 'KI-tjenesten ga ingen brukbar oversettelse',
  'This workspace has no account with the mail platform': 'Arbeidsområdet har ingen konto på e-postplattformen',
}
