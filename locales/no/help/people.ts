export default {
  'hire.title': 'Legg til dem som jobber for deg',
  'hire.answer':
    'Åpne **Drift › Ansatte** og trykk på **Ny ansatt**, eller **Importer** for å hente inn en liste. De som har en konto med samme e-postadresse, finner opplysningene og fraværet sitt i **Min HR**.\n\nSiden til hver person har lønn, avtaler og det som har skjedd. Slipp en signert avtale på den, og velg hva som skal registreres. Avtaler skrives ut fra dokumentene i **HR-oppsett**.',
  'hire.open': 'Åpne Ansatte',
  'hire.setup': 'Åpne HR-oppsett',
  'leave.title': 'Søk om fravær',
  'payroll.title': 'Betal alle',
  'payroll.answer': `1. Åpne **Drift › Lønn** og trykk **Ny lønnskjøring**
2. Trykk **Beregn**. Over linjene står det hvem som ikke er med, og hvorfor
3. Åpne en linje for å skrive inn en bonus, en provisjon eller timer, og beregn på nytt
4. Trykk **Godkjenn**. Fra da av endres ingen tall
5. Trykk **Betal** når pengene er sendt. Alle finner lønnsslippen sin i **Min HR**

Hvert land trenger en skattetabell for året det betales i.`,
  'payroll.open': 'Åpne Lønn',
  'leave.answer':
    '1. Åpne **Hjem › Min HR** og trykk på **Søk om fravær**\n2. Velg type og dager. En halv dag går fint, og hjemmekontor kan gjentas hver uke\n3. Trykk på **Send søknad**. Lederen din får beskjed, og svaret finner du i **Nytt**\n\nDer ser du også hvor mange dager du har igjen. En sykmelding hører til søknaden: åpne den og trykk på **Legg til sykmelding**. Bare HR og du kan lese den.',
  'leave.open': 'Åpne Min HR',
  'recruit.title': 'Finn nye medarbeidere',
  'recruit.answer':
    'Åpne **Drift › Rekruttering** og trykk på **Ny stillingsannonse**. Når den er publisert, står den på **karrieresiden** deres, der folk søker.\n\nFlytt kandidater fra trinn til trinn på stillingens tavle. På siden deres fyller kollegaer ut vurderinger, og **Skriv et tilbud** lager et brev med tallene fra annonsen.',
  'recruit.open': 'Åpne Rekruttering',
  'policies.title': 'Hold orden på retningslinjer og sertifikater',
  'policies.answer':
    'Åpne **Drift › HR** og velg **Retningslinjer**. Skriv en, eller la KI lage utkast til alle, og publiser den: de ansatte godtar den i **Min HR**. Hver endring beholder teksten fra før.\n\nUnder **Sertifikater** ser du hva som har utløpt eller snart gjør det. **Påminnelser** varsler folk av seg selv.',
  'policies.open': 'Åpne Retningslinjer',
  'policies.certificates': 'Åpne Sertifikater',
  'hours.title': 'Registrer timene dine',
  'hours.answer': `1. Åpne **Drift › Min tid** og trykk **Start**. Den samme stoppeklokken går på telefonen og datamaskinen
2. Skriv hva du jobber med, senest når du trykker **Stopp**
3. Glemte du det? Trykk **+** ved en dag og skriv tidene som de faller deg inn: 930 er halv ti

Trykk **Lever uken** når uken er over. Ledere finner timene til folkene sine under **Team**, **Rapporter** og **Gjennomgang**.`,
  'hours.open': 'Åpne Min tid',
  'roster.title': 'Finn og bytt skiftene dine',
  'roster.answer': `Skiftene dine står i **Drift › Vaktplan**. Vil du bytte et, åpner du det og trykker **Be om å bytte**. Det er ditt til en kollega tar det og en leder sier ja.

HR planlegger også der: Klikk på en ledig dag for å legge til et skift, dra det for å flytte det, og hold Alt for å kopiere. Med tastene går pilene rundt, mellomrom løfter et skift og legger det ned, ⌘C og ⌘V kopierer det.`,
  'roster.open': 'Åpne Vaktplan',
}
