export default {
  'You may not change this pay': 'Du kan ikke endre denne lønnen',
  'This would be a circle: they report to this person already':
    'Det ville bli en ring: denne personen er allerede under dem',
  'You have no record in HR yet': 'HR har ikke registrert deg ennå',
  'Leave cannot end before it begins': 'Fraværet kan ikke slutte før det begynner',
  'Off "until" time must be after the "from" time': 'Tidspunktet «til» må være etter «fra»',
  'You may not decide about this leave': 'Du kan ikke avgjøre dette fraværet',
  'Only their manager and HR decide about leave': 'Bare lederen og HR avgjør fravær',
  'You may not change this leave': 'Du kan ikke endre dette fraværet',
  'This request is closed. Ask for leave again': 'Denne søknaden er avsluttet. Søk om fravær på nytt',
  'You may not cancel this leave': 'Du kan ikke avlyse dette fraværet',
  'This leave has begun. Ask HR to cancel it': 'Dette fraværet har begynt. Be HR om å avlyse det',
  'Only HR decides what My HR shows': 'Bare HR bestemmer hva Min HR viser',
  'Only HR can write to this person': 'Bare HR kan skrive til denne personen',
  'There is no email address in this record': 'Det er ikke registrert noen e-postadresse',
  'Only HR can write contracts': 'Bare HR kan skrive avtaler',
  'Too many documents. Try again in an hour': 'For mange dokumenter. Prøv igjen om en time',
  'No AI provider is connected, so the text stays as it is':
    'Ingen KI-leverandør er koblet til, så teksten blir som den er',
  'The law grants contractors no leave': 'Loven gir ikke oppdragstakere ferie',
  'We hold no rules for this country. Enter them by hand': 'Vi har ingen regler for dette landet. Skriv dem inn selv',
  'The holiday service gave no list for this country': 'Tjenesten for helligdager hadde ingen liste for dette landet',
}
