import { nestTexts } from '~/packages/core/languages/translationBundles'

export default nestTexts({
  failed: 'Siden kunne ikke lastes',
  chooseDay: 'Velg en dag',
  chooseTime: 'Velg et tidspunkt',
  noneSoon: 'Ingen tider er ledige de neste fire ukene. Se på en senere dag.',
  noTimes: 'Tidene kunne ikke lastes',
  full: 'Ingen tider er ledige denne dagen',
  otherTime: 'Et annet tidspunkt',
  name: 'Navn',
  nameless: 'Skriv inn navnet ditt',
  email: 'E-post',
  noEmail: 'Skriv inn e-postadressen din',
  notes: 'Hva gjelder det?',
  taken: 'Noen har nettopp tatt dette tidspunktet. Velg et annet.',
  notBooked: 'Tidspunktet kunne ikke bestilles. Prøv igjen.',
  book: 'Bestill',
  booked: 'Bestilt',
  callOff: 'Se bestillingen eller avlys den',
  bookedText: 'Du får en e-post med tidspunktet til kalenderen din.',
  'publicMeeting.poweredBy': 'Laget med',
  'publicMeeting.createYourOwnPage': 'Lag din egen bestillingsside – gratis',
})
