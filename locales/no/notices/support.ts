export default {
  textWaiting: 'Tekstmelding fra {{name}}',
  aiCall: '{{agent}} snakker med {{name}}',
  chatWaiting: 'Noen på nettstedet vil snakke med et menneske',
  chatGoesOn: 'En besøkende på nettstedet venter på svaret ditt',
  ticketLate: 'En sak har gått over fristen',
  ticketAnswer: 'En kunde har svart',
  ticketYours: 'Du har fått en sak',
  ticketFree: '{{name}} har sluttet, og en sak er ledig',
  ticketsFree: '{{name}} har sluttet, og {{number}} saker er ledige',
  ticketsYours: 'Du har fått {{number}} saker',
}
