export default {
  aiPhone: 'KI-telefon',
  agents: 'Agenter',
  aiSavings: 'Spart med KI',
  form: 'Skjema',
  forms: 'Skjemaer',
  service: 'Kundeservice',
  tickets: 'Saker',
  ticket: 'Sak',
  newTicket: 'Ny sak',
  reportToTeam: 'Meld et problem til teamet',
}
