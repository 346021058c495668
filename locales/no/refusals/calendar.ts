export default {
  'An event cannot end before it begins': 'En hendelse kan ikke slutte før den begynner',
  'Each time is one hour long': 'Hver tid er én time lang',
  'Name and email required': 'Navn og e-post må fylles ut',
  'Please select at least one time block': 'Velg minst én time',
  'These times are in another week': 'Disse tidene er i en annen uke',
  'Too many people have answered already': 'For mange har allerede svart',
  'Only the organizer can cancel an event': 'Bare arrangøren kan avlyse hendelsen',
  'Only the person who is invited answers': 'Bare den som er invitert, kan svare',
  'Propose a time that ends after it begins': 'Slutten må være etter begynnelsen',
  'The link has to begin with https://': 'Lenken må begynne med https://',
  'This invitation is no longer there': 'Denne invitasjonen finnes ikke lenger',
  'This is no answer to an invitation': 'Dette er ikke et svar på en invitasjon',
}
