export default {
  'platform.open': 'Åpne Arbeidsområder',
  'platform.viewTitle': 'Se et arbeidsområde som et av medlemmene',
  'platform.viewAnswer':
    '1. Åpne **Plattform › Arbeidsområder** og velg arbeidsområdet\n2. Trykk på **Vis som** ved siden av personen under **Medlemmer**. **Vis som** i menyen tar en rolle i stedet for en person\n\nEn ny fane viser det de ser, i høyst en time. Du kan ikke endre noe der, og personlig e-post, private meldinger og passord forblir lukket. Aktiviteten i arbeidsområdet nevner besøket ditt. **Avslutt** fører tilbake til konsollen.',
  'platform.closeTitle': 'Steng, slett eller gjenopprett et arbeidsområde',
  'platform.closeAnswer':
    'Åpne **Plattform › Arbeidsområder**. Menyen til hvert arbeidsområde har **Steng …** og **Slett …**.\n\nEt stengt arbeidsområde er lukket for medlemmene til du trykker på **Åpne igjen**. Da fortsetter de der de var.\n\nEt slettet ligger under **Slettet**. **Hent tilbake** bringer alt tilbake; **Slett for godt …** kan ikke angres.',
  'platform.appsTitle': 'Bestem hvilke apper et arbeidsområde har',
  'platform.appsAnswer':
    'Åpne arbeidsområdet i **Plattform › Arbeidsområder** og velg **Apper**.\n\nEn bryter virker med en gang, også på åpne sider. Menypunkter venter til du trykker på **Lagre endringer**. **Oppsett** setter alle apper på én gang; for å gi et oppsett til mange arbeidsområder krysser du av for dem i listen og trykker på **Bruk oppsett**.',
}
