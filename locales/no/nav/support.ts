export default {
  service: 'Kundeservice',
  tickets: 'Saker',
  ticket: 'Sak',
  newTicket: 'Ny sak',
  reportToTeam: 'Meld et problem til teamet',
}
