import { nestTexts } from '~/packages/core/languages/translationBundles'

export default nestTexts({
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
  'checklist.title': 'Gjør klart arbeidsområdet',
  'checklist.score': '{{done}} av {{total}} gjort',
  'checklist.done': 'Gjort',
  'checklist.open': 'Åpne',
  'checklist.fold': 'Skjul stegene',
  'checklist.unfold': 'Vis stegene',
  'checklist.close': 'Lukk sjekklisten',
  'checklist.closed': 'Sjekklisten ligger under Hjelp nå',
  'checklist.failed': 'De første stegene kunne ikke lastes',
  'new.empty': 'Ingenting nytt ennå',
  'new.emptyText': 'Her fortelles det om nye ting i produktet.',
  'thinking.first': 'Tenker…',
  'thinking.team': 'Ser på teamet ditt…',
  'thinking.customers': 'Ser på kundene dine…',
  'thinking.design': 'Ser på designverktøyene…',
  'thinking.hr': 'Ser på personalområdet…',
  'thinking.meetings': 'Ser på møtene dine…',
  'thinking.ai': 'Ser på bruken av AI…',
  'thinking.email': 'Ser på e-posten…',
  'thinking.integrations': 'Ser på koblingene dine…',
  'thinking.last': 'Skriver et svar…',

  'find.title': 'Finn hva som helst',
  'find.answer':
    'Trykk `⌘K` (`Ctrl K` på Windows) eller forstørrelsesglasset øverst, og skriv noen bokstaver.\n\n- **Oppføringer**: firmaer, kontakter og alt annet som har et navn\n- **Handlinger**: «Ny kontakt», «Vis hjelpen»\n- **Gå til**: alle sidene du kan åpne\n\nVelg med piltastene, og åpne med Enter. På en side med en liste går `/` til søkefeltet der.',
  'plus.title': 'Lag noe nytt',
  'plus.answer':
    'Trykk **+** øverst, eller `C` på tastaturet, og velg hva du vil lage. Det du laget sist, står først. Listen viser bare det du kan lage i dette arbeidsområdet.',
  'invite.title': 'Inviter folk til arbeidsområdet',
  'invite.answer':
    '1. Åpne **Innstillinger › Team** og velg **Invitasjoner**\n2. Skriv adressen til kollegaen og velg en rolle\n3. Trykk **Send invitasjon**\n\nLenken i e-posten virker i sju dager. Så lenge kan du sende den på nytt eller trekke den tilbake på samme sted.',
  'invite.answerMember':
    'Eiere og administratorer inviterer folk. Be en av dem åpne **Innstillinger › Team › Invitasjoner**.',
  'invite.open': 'Åpne invitasjonene',
  'roles.title': 'Hva hver rolle kan gjøre',
  'roles.answer':
    '- **Eier** og **Administrator** kan gjøre alt, og bestemmer over folk og innstillinger\n- **Redaktør** arbeider i alle moduler, unntatt økonomi og personale\n- **Leser** ser filer, kunnskap, prosjekter og kunder\n- **Personalansvarlig** og **Økonomiansvarlig** styrer personale eller økonomi, og arbeider ellers som en redaktør\n\nSider du ikke kan åpne, står ikke i navigasjonen din.',
  'roles.open': 'Åpne teamet',
  'switch.title': 'Bytt arbeidsområde',
  'switch.answer':
    'Trykk på navnet til arbeidsområdet øverst, og velg et annet. Finnes siden du er på, der også, blir du på den.',
  'contact.title': 'Legg til en kontakt',
  'contact.answer':
    '1. Åpne **Kunder › Kontakter** og trykk **Ny kontakt**\n2. Skriv navn og e-postadresse. Er adressen kjent fra før, ser du hvem som har den\n3. Velg firmaet, eller opprett det i det samme feltet\n\nAlt annet fyller du ut på siden til kontakten: klikk på en verdi og skriv.',
  'contact.open': 'Ny kontakt',
  'contacts.title': 'Finn og filtrer kontakter',
  'contacts.answer':
    'Åpne **Kunder › Kontakter**. Søk på navn eller adresse, og gjør listen kortere med **Filter**. Adressen til siden husker søk og filtre: kopier den, og en kollega ser den samme listen.',
  'contacts.open': 'Åpne kontaktene',
  'company.title': 'Legg til et firma',
  'company.answer':
    '1. Åpne **Kunder › Firmaer** og trykk **Nytt firma**\n2. Skriv navnet og nettstedet, hvis det finnes. Et firma med samme nettsted vises før det blir to av det\n\nSiden til firmaet samler så personene og alt som skjer med dem.',
  'company.open': 'Nytt firma',
  'deal.title': 'Hold en avtale oppdatert',
  'deal.answer':
    '**Kunder › Avtaler** viser hva dere kan selge, hvor langt hvert salg er kommet, og hva det er verdt.\n\n- **Ny avtale** spør etter et navn, kunden, verdien og dagen den skal være i havn\n- Dra kortet til en annen fase, eller velg **Flytt til** i menyen på kortet\n- Klikk på en verdi på siden til avtalen for å endre den\n- En avtale som er forsinket, blir merket, så ingen glemmer å spørre',
  'deal.open': 'Ny avtale',
  'design.title': 'Begynn på et design',
  'design.answer':
    'Åpne **Skap** og velg hva det skal bli: et design som en plakat eller en etikett, en presentasjon eller et innlegg. Alt du gjør, lagres underveis.\n\nEn PDF, en SVG eller et bilde kan også være begynnelsen: filen åpnes som et design med deler du kan flytte.',
  'design.open': 'Åpne Skap',
  'project.title': 'Finn et prosjekt igjen, eller gjenopprett det',
  'project.answer':
    'Alt som er designet, skrevet eller filmet, står i **Skap › Mine prosjekter**. Søk på navn, eller velg en type. Det som er slettet, ligger under **Papirkurv**: trykk **Gjenopprett**.',
  'project.open': 'Åpne prosjektene',
  'catchUp.title': 'Se hva som har skjedd',
  'catchUp.answer':
    'Klokken åpner **Nytt siden sist** over hvilken som helst side: omtaler, godkjenninger og nytt fra arbeidet, det som haster, først.\n\n- Klikk på en linje for å gå til det den handler om, også i et annet arbeidsområde\n- `J` og `K` flytter deg gjennom listen, `E` merker en linje som ferdig',
  'approvals.title': 'Svar på en godkjenning',
  'approvals.answer':
    'Alt som venter på ditt ord, står i **Hjem › Godkjenninger**, med hvem som spør og hvorfor. Trykk **Godkjenn**, eller **Avslå** med en begrunnelse. Tidligere svar står under.',
  'approvals.open': 'Åpne godkjenningene',
  'profile.title': 'Bytt bilde, navn eller språk',
  'profile.answer':
    'Åpne **Innstillinger › Profil**. Et nytt bilde og et annet språk gjelder med en gang; navn, stilling og telefon når du har trykket **Lagre endringer**.',
  'profile.open': 'Åpne profilen din',
  'invoice.title': 'Skriv en faktura',
  'invoice.answer':
    '1. Trykk på **+** i topplinjen og velg **Faktura**\n2. Velg kunden, og skriv opp hva de har kjøpt: summene følger med mens du skriver\n3. Trykk på **Lagre utkast**. Da får fakturaen sitt nummer\n\nEt utkast kan endres og slettes på sin egen side. **Kunder › Fakturaer** viser hva som gjenstår å betale, og hva som er forsinket.',
  'invoice.open': 'Ny faktura',
  'meeting.title': 'Planlegg et møte',
  'meeting.answer':
    '1. Trykk på **+** i topplinjen og velg **Møte**\n2. Si når det er, hvem som bør komme, og hvor: et sted, eller adressen til en samtale\n3. Trykk på **Opprett møte**. Alle som er spurt, finner det på **Hjem** og i **Nytt**\n\nKlikk på møtet på Hjem for å endre det eller avlyse det. Deltakerne får beskjed.',
  'meeting.open': 'Nytt møte',
  'tasks.title': 'Planlegg oppgavene dine',
  'tasks.answer':
    '**Mitt arbeid** viser oppgavene dine etter dagen de har frist, de forsinkede først.\n\n- Skriv i linjen øverst og trykk Enter for en ny oppgave\n- Klikk på en dag for å flytte oppgaven, eller på et ansikt for å gi den til noen andre\n- Kryss den av når den er ferdig',
  'tasks.open': 'Åpne Mitt arbeid',
  'offline.title': 'Arbeid uten forbindelse',
  'offline.answer':
    'Det du endrer uten forbindelse, ligger i denne nettleseren og sendes så snart forbindelsen er tilbake. Det gule tallet øverst teller det som venter.\n\nFør en reise kan du åpne **Innstillinger › Uten nett** og trykke **Last ned arbeidsområdet**, så listene åpner seg uten forbindelse også.',
  'offline.open': 'Åpne Uten nett',
  'navigation.title': 'Ordne navigasjonen',
  'navigation.answer':
    'Administratorer velger i **Innstillinger › Navigasjon** hvilke sider teamet ser, og i hvilken rekkefølge. Dra en linje for å flytte den, eller slå den av.',
  'navigation.open': 'Ordne navigasjonen',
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
  'connect.title': 'Koble til en konto',
  'connect.answer': `1. Åpne **Innstillinger › Mine tilkoblinger** og trykk **Koble til** ved tjenesten
2. Les hva den spør om å få dele, og gi tilgang der

En konto som er **Utløpt**, kobles til igjen på samme sted. Det hele arbeidsområdet bruker, kobler administratorer til under **Innstillinger › Tilkoblinger**.`,
  'connect.open': 'Mine tilkoblinger',
  'documentLook.title': 'Få logoen og fargene deres på fakturaer og andre dokumenter',
  'documentLook.answer':
    'Åpne **Innstillinger › Arbeidsområde**. **Merkevare** har navn, logo, farger og skrifter, **Firma** det som står på hvert dokument, og **Dokumenter** stilen.',
  'documentLook.open': 'Åpne innstillingene for arbeidsområdet',
})
