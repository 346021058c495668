export default {
  'tidyFiles.title': 'Rydd i filene til teamet',
  'tidyFiles.answer':
    '**Merkevare › Filer › Rydd opp** viser én fil etter den andre:\n\n- **Opplysninger**: skriv en tittel, så etiketter, og trykk Enter en gang til for neste fil\n- **Gjennomgang**: behold, arkiver eller lås filer som er utdaterte eller snart når sin siste dag\n- **Forslag**: la KI se på en mappe, og godta det som passer\n\nVil du la KI sortere filer med en gang, merker du dem og velger **Ordne med KI** bak de tre prikkene. Du kan ta hver endring tilbake.',
  'tidyFiles.open': 'Åpne Rydd opp',
  'trash.title': 'Få tilbake det som ble slettet',
  'trash.answer':
    'Filer, mapper, design, kunder, avtaler, prosjekter, oppgaver og wikisider venter i **papirkurven** i 30 dager.\n\nÅpne den fra de tre prikkene over en liste og velg **Gjenopprett**, så er posten der den var. En fil tar med seg mappen sin.',
  'trash.open': 'Åpne papirkurven',
}
