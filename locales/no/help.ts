import { nestTexts } from '~/packages/core/languages/translationBundles'

export default nestTexts(
  {
    'tours.title': 'Omvisninger',
    'tours.frame': 'Finn fram',
    'tours.search': 'Finn hva som helst',
    'tours.searchText': 'Folk, salg, filer og sider i ett søk. Trykk {{keys}} hvor som helst.',
    'tours.new': 'Begynn på noe nytt',
    'tours.newText': 'En oppgave, en kontakt, et design: uten å forlate siden du er på.',
    'tours.help': 'Spør når du står fast',
    'tours.helpText': 'Svar, veiledninger og disse omvisningene er her.',
    'tours.deal': 'Ditt første salg',
    'tours.newDeal': 'Skriv ned det som kan komme',
    'tours.newDealText': 'Et navn og et firma er nok. Resten kan vente.',
    'tours.stages': 'Se hvor langt hvert salg er kommet',
    'tours.stagesText': 'Tavlen har en kolonne for hvert steg. Dra et salg til det neste, så følger tallene med.',
    'tours.design': 'Ditt første design',
    'tours.kinds': 'Velg hva det skal bli',
    'tours.kindsText': 'Hvert av dem åpnes i sitt eget redigeringsverktøy, med en tom side.',
    'tours.import': 'Eller ta med det du har',
    'tours.importText': 'Lysbilder, PDF og Word-filer blir til sider du kan endre.',
    'tours.recent': 'Fortsett der du slapp',
    'tours.recentText': 'Det teamet ditt arbeidet med sist, er her.',
    'tours.offer': 'Ny her?',
    'tours.offerText': 'Tre steg viser deg hvor ting er.',
    'tours.start': 'Ta omvisningen',
    'tours.step': '{{number}} av {{count}}',
    'tours.leave': 'Avslutt',
    'tours.steps_one': '{{count}} steg',
    'tours.steps_other': '{{count}} steg',
    'invite.title': 'Inviter folk til arbeidsområdet',
    'invite.answer':
      '1. Åpne **Innstillinger › Team** og velg **Invitasjoner**\n2. Skriv adressen til kollegaen og velg en rolle\n3. Trykk **Send invitasjon**\n\nLenken i e-posten virker i sju dager. Så lenge kan du sende den på nytt eller avbryte den på samme sted.\n\nFor mange på én gang finnes **Lenker**, og **Domener** som folk kan be om å bli med fra.',
    'invite.answerMember':
      'Eiere og administratorer inviterer folk. Be en av dem åpne **Innstillinger › Team › Invitasjoner**.',
    'invite.open': 'Åpne invitasjonene',
    'roles.title': 'Hva hver rolle kan gjøre',
    'roles.answer':
      '- **Eier** og **Administrator** kan gjøre alt, og bestemmer over folk og innstillinger\n- **Redaktør** arbeider i alle moduler, unntatt økonomi og personale\n- **Leser** ser filer, kunnskap, prosjekter og kunder\n- **Personalansvarlig** og **Økonomiansvarlig** styrer personale eller økonomi, og arbeider ellers som en redaktør\n\nUnder **Innstillinger › Team › Roller** ser administratorer hvem som kan gjøre hva, og kan lage egne roller. Sider du ikke kan åpne, står ikke i navigasjonen din.',
    'roles.open': 'Åpne teamet',
    'profile.title': 'Bytt bilde, navn eller språk',
    'profile.answer':
      'Åpne **Innstillinger › Profil**. Et nytt bilde og et annet språk gjelder med en gang; navn, stilling og telefon når du har trykket **Lagre endringer**.',
    'profile.open': 'Åpne profilen din',
    'offline.title': 'Arbeid uten forbindelse',
    'offline.answer':
      'Det du endrer uten forbindelse, ligger i denne nettleseren og sendes så snart forbindelsen er tilbake. Det gule tallet øverst teller det som venter.\n\nFør en reise kan du åpne **Innstillinger › Uten nett** og trykke **Last ned arbeidsområdet**, så listene åpner seg uten forbindelse også.',
    'offline.open': 'Åpne Uten nett',
    'navigation.title': 'Ordne navigasjonen',
    'navigation.answer':
      'Administratorer velger i **Innstillinger › Navigasjon** hvilke sider teamet ser, og i hvilken rekkefølge. Dra en linje for å flytte den, eller slå den av.',
    'navigation.open': 'Ordne navigasjonen',
    'connect.title': 'Koble til en konto',
    'connect.answer': `1. Åpne **Innstillinger › Mine tilkoblinger** og trykk **Koble til** ved tjenesten
2. Les hva den spør om å få dele, og gi tilgang der

En konto som er **Utløpt**, kobles til igjen på samme sted. Det hele arbeidsområdet bruker, kobler administratorer til under **Innstillinger › Tilkoblinger**.`,
    'connect.open': 'Mine tilkoblinger',
    'documentLook.title': 'Få logoen og fargene deres på fakturaer og andre dokumenter',
    'documentLook.answer':
      'Åpne **Innstillinger › Arbeidsområde**. **Merkevare** har navn, logo, farger og skrifter, **Firma** det som står på hvert dokument, og **Dokumenter** stilen.',
    'documentLook.open': 'Åpne innstillingene for arbeidsområdet',
  },
  import.meta.glob<Record<string, string>>('./help/*.ts', { eager: true, import: 'default' }),
)
