export default {
  'security.title': 'Beskytt kontoen din',
  'security.answer':
    'Under **Innstillinger › Sikkerhet** endrer du passordet, legger til en autentiseringsapp eller en sikkerhetsnøkkel, og logger ut enheter du ikke bruker lenger.',
  'security.open': 'Åpne Sikkerhet',
  'notifications.title': 'Få færre varsler, eller andre',
  'notifications.answer':
    'Under **Innstillinger › Varsler** velger du for hver type nyhet om du ser den i appen, i nettleseren eller på e-post.',
  'notifications.open': 'Åpne Varsler',
  'digitalCard.title': 'Lag et digitalt visittkort',
  'digitalCard.answer':
    'Under **Innstillinger › Digitalt kort** velger du hva som står på kortet. Last det ned som kontaktfil, så kan alle telefoner legge deg til i kontaktene.',
  'digitalCard.open': 'Åpne Digitalt kort',
  'audit.title': 'Se hvem som gjorde hva i arbeidsområdet',
  'audit.answer':
    '**Innstillinger › Revisjonsspor** viser det som har skjedd i alle deler av arbeidsområdet, det siste først. Avgrens etter person, type og dag, eller til det som ble avvist eller mislyktes. Trykk på en linje for å lese hva som ble endret, når og fra hvilken enhet, og hva annet som ble gjort i samme steg.\n\nPilen øverst lagrer opptil 10 000 linjer som en tabell.',
  'audit.open': 'Åpne revisjonssporet',
  'claude.title': 'La Claude svare ut fra arbeidsområdet',
  'claude.answer': `1. Åpne **Innstillinger › Claude-kobling** og kopier adressen
2. Legg den til i Claude som en egen kobling
3. Logg inn her, og velg hva Claude kan lese

Claude ser det du ser, og endrer ingenting. Du avslutter koblingen under **Innstillinger › Mine tilkoblinger**.`,
  'claude.open': 'Claude-kobling',
}
