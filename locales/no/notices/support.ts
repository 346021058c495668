export default {
  ticketLate: 'En sak har gått over fristen',
  ticketAnswer: 'En kunde har svart',
  ticketYours: 'Du har fått en sak',
  ticketsYours: 'Du har fått {{number}} saker',
}
