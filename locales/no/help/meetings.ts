export default {
  'meeting.title': 'Planlegg et møte',
  'meeting.answer':
    '1. Åpne **Kalender** og dra over tiden, eller trykk på **+** i topplinjen og velg **Møte**\n2. Legg til gjestene. Du ser hvem som er ledig, og **Ledige tider** foreslår timer som passer for alle\n3. Trykk på **Lag hendelse**. Kolleger finner den i **Nytt**, alle andre får en e-post\n\nDra møtet for å flytte det, eller klikk på det for å endre eller slette det. Gjestene får beskjed.',
  'meeting.open': 'Nytt møte',
}
