export default {
  'question.title': 'Spør hvordan noe fungerer',
  'question.example': 'Hvordan legger jeg til en ansatt?',
  'question.failed': 'Kunne ikke hente et svar',
  'question.empty': 'KI-tjenesten svarte ikke',
  title: 'Hjelp',
  'ask.title': 'Hva vil du gjøre?',
  'ask.field': 'Spørsmålet ditt',
  'ask.placeholder': 'Spør hvordan noe gjøres',
  'ask.send': 'Spør',
  'ask.tooMany': 'For mange spørsmål akkurat nå. Vent et minutt og spør igjen.',
  'ask.offline': 'Hjelpen kan ikke nås uten forbindelse.',
  'ask.failed': 'Svaret kunne ikke skrives.',
  'report.open': 'Meld fra eller spør',
  'learning.title': 'Læringssenter',
  'learning.open': 'Veiledninger og første steg',
  'learning.ask': 'Still et spørsmål',
  'learning.start': 'Første steg',
  'learning.guides': 'Veiledninger',
  'learning.new': 'Hva er nytt',
  'guides.all': 'Alle veiledninger',
  'topics.start': 'Finn fram',
  'topics.team': 'Personer og rettigheter',
  'topics.customers': 'Kunder',
  'topics.work': 'Arbeid',
  'topics.create': 'Skap',
  'topics.account': 'Kontoen din',
  'new.empty': 'Ingenting nytt ennå',
  'new.emptyText': 'Her fortelles det om nye ting i produktet.',
  'thinking.first': 'Tenker…',
  'thinking.team': 'Ser på teamet ditt…',
  'thinking.customers': 'Ser på kundene dine…',
  'thinking.design': 'Ser på designverktøyene…',
  'thinking.hr': 'Ser på personalområdet…',
  'thinking.meetings': 'Ser på møtene dine…',
  'thinking.ai': 'Ser på bruken av KI…',
  'thinking.email': 'Ser på e-posten…',
  'thinking.integrations': 'Ser på koblingene dine…',
  'thinking.last': 'Skriver et svar…',

  'find.title': 'Finn hva som helst',
  'find.answer':
    'Trykk `⌘K` (`Ctrl K` på Windows) eller forstørrelsesglasset øverst, og skriv noen bokstaver.\n\n- **Oppføringer**: firmaer, kontakter og alt annet som har et navn\n- **Handlinger**: «Ny kontakt», «Vis hjelpen»\n- **Gå til**: alle sidene du kan åpne\n\nVelg med piltastene, og åpne med Enter. På en side med en liste går `/` til søkefeltet der.',
  'plus.title': 'Lag noe nytt',
  'plus.answer':
    'Trykk **+** øverst, eller `C` på tastaturet, og velg hva du vil lage. Det du laget sist, står først. Listen viser bare det du kan lage i dette arbeidsområdet.',
  'switch.title': 'Bytt arbeidsområde',
  'switch.answer':
    'Trykk på navnet til arbeidsområdet øverst, og velg et annet. Finnes siden du er på, der også, blir du på den.',
  'catchUp.title': 'Se hva som har skjedd',
  'catchUp.answer':
    'Klokken åpner **Nytt siden sist** over hvilken som helst side: det som haster, først. Der står omtaler, godkjenninger, ulest e-post, dagens møter og oppgavene dine.\n\n- Klikk på en linje for å gå til det den handler om, også i et annet arbeidsområde\n- `J` og `K` flytter deg gjennom listen, `E` merker en linje som ferdig\n- Svar, si ja til en invitasjon eller utsett noe til i morgen med knappene på linjen',
  'approvals.title': 'Svar på en godkjenning',
  'approvals.answer': `Forespørsler som trenger din godkjenning, ligger i **Hjem › Godkjenninger**. Åpne en for å se hva den gjelder, hvem som spør og hvorfor.

- Trykk **Godkjenn**, eller **Avslå** med en begrunnelse
- Under **⋯** tar du over en forespørsel fra andre som ble spurt, eller gir den videre til en kollega
- Dine egne forespørsler ligger under **Åpne**; der kan du trekke dem tilbake`,
  'approvals.open': 'Åpne godkjenningene',
  'tasks.title': 'Planlegg oppgavene dine',
  'tasks.answer':
    '**Mitt arbeid** viser oppgavene dine etter dagen de har frist, de forsinkede først, og sammen med dem det kolleger venter på: godkjenninger, forespørsler, kommentarer som nevner deg, og mål i fare.\n\n- Skriv i linjen øverst og trykk Enter for en ny oppgave\n- Klikk på en dag for å flytte oppgaven, eller på et ansikt for å gi den til noen andre\n- Kryss den av når den er ferdig',
  'tasks.open': 'Åpne Mitt arbeid',
  'theme.title': 'Velg lyst eller mørkt utseende',
  'theme.answer': 'Trykk på navnet ditt nederst i navigasjonen, og så **Utseende**. «Som systemet» følger enheten din.',
  'signOut.title': 'Logg ut',
  'signOut.answer':
    'Trykk på navnet ditt nederst i navigasjonen, og så **Logg ut**. Alle faner i denne nettleseren følger med, og ingenting fra arbeidsområdet blir liggende i dem.',
  'password.title': 'Velg et nytt passord',
  'password.answer':
    'Logg ut, trykk **Glemt passordet?** på innloggingssiden og skriv adressen din. Lenken i e-posten åpner siden der du velger et nytt.',
  'report.title': 'Meld fra om et problem, eller spør et menneske',
  'report.answer':
    'Trykk **Meld fra eller spør** nedenfor. Du kan legge ved et bilde av siden; de siste feilene i denne nettleseren følger med når du melder fra om et problem. Svaret, og hvor langt vi er kommet, står under **Innstillinger › Min støtte**.',
  'report.answers': 'Åpne Min støtte',
  'checklist.customers': 'Første steg med kunder',
  'tours.getStarted': 'Kom i gang',
}
