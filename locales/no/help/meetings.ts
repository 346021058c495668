export default {
  'meeting.title': 'Planlegg et møte',
  'meeting.answer':
    '1. Trykk på **+** i topplinjen og velg **Møte**\n2. Si når det er, hvem som bør komme, og hvor: et sted, eller adressen til en samtale\n3. Trykk på **Opprett møte**. Alle som er spurt, finner det på **Hjem** og i **Nytt**\n\nKlikk på møtet på Hjem for å endre det eller avlyse det. Deltakerne får beskjed.',
  'meeting.open': 'Nytt møte',
}
