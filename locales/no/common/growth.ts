export default {
  'home.checklist.steps.contact.title': 'Legg til den første kontakten',
  'home.checklist.steps.contact.description': 'Alt som skjer med en kunde, samles på én side',
  'home.checklist.steps.deal.title': 'Legg til den første avtalen',
  'home.checklist.steps.deal.description': 'Se hva som trolig kommer inn, og når',
  exportCsv: 'Eksporter CSV',
  'booking.bookMeeting': 'Bestill et møte',
  'booking.noneFree': 'Ingen ledig tid de neste ukene',
  'booking.allTimes': 'Se alle tider',
}
