/**
 * Holds the Norwegian copy for comparing kinds of software, as a plain nested object that does not
 * go through nestTexts. Under data, categories describes each kind of program with features and
 * question-and-answer pairs, while competitors describes the alternatives, when each one fits, and
 * rows setting "there" against "here" for one subject. Slugs and numeric keys are identifiers, so
 * translate only the values. The numbered lists are objects, not arrays: they have no length or
 * map, and integer keys enumerate in ascending order however they are written. Only crm carries
 * uniqueIntro, so a reader must cope with its absence elsewhere.
 */
export default {
  data: {
    categories: {
      crm: {
        name: 'CRM',
        displayName: 'CRM-system',
        description: 'Et CRM-system vet hvem kundene er, hva dere har snakket om, og hva dere kan selge neste gang.',
        tagline: 'Kundene, med alt som har skjedd',
        uniqueIntro:
          'Det meste et CRM-system vil vite, ligger allerede i e-posten, kalenderen og fakturaene. Her blir det der.',
        features: {
          0: 'Salg på en tavle, med verdien',
          1: 'E-post, samtaler og møter i én historikk',
          2: 'Tilbud og fakturaer rett fra salget',
          3: 'Forespørsler funnet i e-posten din',
        },
        faq: {
          0: {
            q: 'Kan jeg ta med kundene mine?',
            a: 'Ja. Importer en fil, og se hva som kan komme inn, før det gjør det.',
          },
          1: { q: 'Hvem ser salgene?', a: 'Alle som dere gir rett til å se kunder.' },
        },
      },
      erp: {
        name: 'ERP',
        displayName: 'ERP-system',
        description: 'Et ERP-system samler ordrer, innkjøp, lager og produksjon, slik at alle teller de samme varene.',
        tagline: 'Én telling av hver vare',
        features: {
          0: 'Salgsordrer og bestillinger',
          1: 'Lager med partier og kostnader',
          2: 'Oppskrifter for det dere lager',
          3: 'Fakturaer ut fra det som er sendt',
        },
        faq: {
          0: {
            q: 'Trenger jeg alt på én gang?',
            a: 'Nei. Begynn med ordrer, og slå på lager eller produksjon senere.',
          },
          1: { q: 'Bruker nettbutikken det samme lageret?', a: 'Ja, og det gjør kassen også.' },
        },
      },
      helpdesk: {
        name: 'Kundeservice',
        displayName: 'Program for kundeservice',
        description: 'Et program for kundeservice samler det kundene spør om, og viser hvem som svarer.',
        tagline: 'Ingen spørsmål blir borte',
        features: {
          0: 'E-post, chat og skjemaer i én liste',
          1: 'Det kunden har kjøpt, ved siden av spørsmålet',
          2: 'En bot som henter folk når det trengs',
          3: 'Svar som blir til artikler',
        },
        faq: {
          0: { q: 'Kan kundene fortsatt skrive e-post?', a: 'Ja. De merker ingenting, og får svar på e-post.' },
          1: {
            q: 'Kan boten finne på ting?',
            a: 'Den svarer ut fra det dere har skrevet ned, og henter folk når det ikke står noe der.',
          },
        },
      },
      pos: {
        name: 'Kasse',
        displayName: 'Kassesystem',
        description: 'Et kassesystem slår inn det dere selger, og sier fra til kjøkken, lager og regnskap.',
        tagline: 'Disk, kjøkken og lager er enige',
        features: {
          0: 'Selger uten nett',
          1: 'Bord, kjøkken og nettbestillinger',
          2: 'Lageret teller seg selv',
          3: 'Regnskapet får hvert kasseoppgjør',
        },
        faq: {
          0: {
            q: 'Hva trenger jeg?',
            a: 'Et nettbrett eller en datamaskin med nettleser. Kort tar du på din egen terminal.',
          },
          1: { q: 'Hva om nettet er borte?', a: 'Kontantsalget går videre, og kommer inn når nettet er tilbake.' },
        },
      },
      marketing: {
        name: 'Markedsføring',
        displayName: 'Program for markedsføring',
        description: 'Et program for markedsføring sender e-post, innlegg og annonser, og viser hva de ga.',
        tagline: 'Si det til dem det er for',
        features: {
          0: 'Lister som følger vilkår',
          1: 'Nyhetsbrev i egen stil',
          2: 'Innlegg og annonser fra én plan',
          3: 'Resultater helt ned til salget',
        },
        faq: {
          0: {
            q: 'Hvem får e-posten min?',
            a: 'Bare folk som vil ha den. De som melder seg av, blir utelatt overalt.',
          },
          1: { q: 'Trenger jeg en designer?', a: 'Malene kommer med deres logo, farger og skrifter.' },
        },
      },
      'design-software': {
        name: 'Design',
        displayName: 'Designprogram',
        description:
          'Et designprogram lager plakater, innlegg, lysbilder og etiketter, for dem som tegner, og for dem som ikke gjør det.',
        tagline: 'Deres stil, uansett hvem som lager det',
        features: {
          0: 'Merkevarens farger og skrifter i alle verktøy',
          1: 'Maler med regler',
          2: 'Flere på samme side',
          3: 'Størrelser for trykk og skjerm fra ett design',
        },
        faq: {
          0: { q: 'Kan jeg åpne de gamle filene mine?', a: 'PDF, SVG, PowerPoint og PSD kommer inn med tekst og lag.' },
          1: { q: 'Kan kolleger ødelegge en mal?', a: 'Nei. Du bestemmer hva som kan endres i den.' },
        },
      },
      'knowledge-base': {
        name: 'Kunnskap',
        displayName: 'Kunnskapsbase',
        description: 'En kunnskapsbase tar vare på hvordan ting gjøres, og finner det igjen.',
        tagline: 'Det én vet, kan alle finne',
        features: {
          0: 'En wiki med tabeller og filer',
          1: 'Svar som oppgir kilden',
          2: 'Rettigheter for hver side',
          3: 'Import fra en annen wiki',
        },
        faq: {
          0: {
            q: 'Hvem kan lese en side?',
            a: 'De du velger. Svar bruker aldri en side som den som spør, ikke kan åpne.',
          },
          1: { q: 'Kan kundene også lese den?', a: 'Ja, de delene dere åpner for alle.' },
        },
      },
      automation: {
        name: 'Automatisering',
        displayName: 'Program for automatisering',
        description: 'Automatisering gjør det folk ellers gjør for hånd hver gang, som å sende en fil etter et salg.',
        tagline: 'Når dette skjer, gjør det',
        features: {
          0: 'Begynner med det som skjer i bedriften',
          1: 'Vilkår og ventetid',
          2: 'Godkjenninger underveis',
          3: 'En logg over hver kjøring',
        },
        faq: {
          0: { q: 'Må jeg skrive kode?', a: 'Nei. Du velger steg fra en liste, eller beskriver dem.' },
          1: { q: 'Hva om et steg feiler?', a: 'Kjøringen sier hvor den stoppet, og hvorfor.' },
        },
      },
      invoicing: {
        name: 'Fakturering',
        displayName: 'Fakturaprogram',
        description: 'Et fakturaprogram skriver fakturaer, sender dem, og vet hvilke som er betalt.',
        tagline: 'Skrevet én gang, betalt tidligere',
        features: {
          0: 'Fakturaer fra tilbud og ordrer',
          1: 'Purringer med ett klikk',
          2: 'Betaling med kort eller bank',
          3: 'Betalinger funnet på bankkontoen',
        },
        faq: {
          0: { q: 'Kan jeg beholde mine egne numre?', a: 'Ja. Si hvilket nummer som er det neste.' },
          1: { q: 'Hva får kunden min?', a: 'En side med fakturaen, en måte å betale på, og en PDF.' },
        },
      },
      accounting: {
        name: 'Regnskap',
        displayName: 'Regnskapsprogram',
        description: 'Et regnskapsprogram holder styr på hovedbok, bank og avgifter.',
        tagline: 'Regnskap som følger arbeidet',
        features: {
          0: 'Posteringer fra hvert dokument',
          1: 'Bankbevegelser som finner fakturaen sin',
          2: 'Avgiftsrapporter per region',
          3: 'Budsjett ved siden av de virkelige tallene',
        },
        faq: {
          0: { q: 'Kan regnskapsføreren arbeide der?', a: 'Ja. Inviter dem med rettighetene de trenger.' },
          1: { q: 'Kan jeg begynne midt i året?', a: 'Ja, med åpningssaldoene deres.' },
        },
      },
      'project-management': {
        name: 'Prosjekter',
        displayName: 'Prosjektverktøy',
        description: 'Et prosjektverktøy viser hva som skal gjøres, av hvem og til når.',
        tagline: 'Hva som er neste, og hvem som tar det',
        features: {
          0: 'Lister, tavler og tidslinjer',
          1: 'Oppgaver ved siden av kunden',
          2: 'Mål for kvartalet',
          3: 'Timer som kommer med på fakturaen',
        },
        faq: {
          0: {
            q: 'Kan jeg invitere noen til ett prosjekt?',
            a: 'Ja. Private prosjekter er bare åpne for dem du navngir.',
          },
          1: { q: 'Må jeg bruke alle visningene?', a: 'Nei. Hver enkelt velger sin egen.' },
        },
      },
      hr: {
        name: 'HR',
        displayName: 'HR-system',
        description: 'Et HR-system holder styr på opplysninger, fravær og lønn, og gir hver enkelt sitt.',
        tagline: 'Mer tid til folkene',
        features: {
          0: 'Opplysninger som få kan åpne',
          1: 'Fravær etter reglene i landet',
          2: 'Lønnskjøringer med posteringer',
          3: 'Ansettelse helt til første dag',
        },
        faq: {
          0: { q: 'Hvem ser hva noen tjener?', a: 'Den det gjelder, og de som har ansvar for HR.' },
          1: { q: 'Kan folk søke om fri på mobilen?', a: 'Ja, og lederen svarer der.' },
        },
      },
      esignature: {
        name: 'Signering',
        displayName: 'Program for e-signering',
        description: 'Et program for e-signering får avtaler signert i nettleseren, og beviser det.',
        tagline: 'Avtalt, signert, funnet igjen',
        features: {
          0: 'Signering på alle mobiler',
          1: 'Fast rekkefølge, med påminnelser',
          2: 'Maler fylt ut med det dere har',
          3: 'Et forseglet eksemplar til alle',
        },
        faq: {
          0: { q: 'Trenger de andre en konto?', a: 'Nei. De åpner lenken i e-posten.' },
          1: { q: 'Kan noen si nei?', a: 'Ja, og du leser hvorfor.' },
        },
      },
      'website-builder': {
        name: 'Nettsteder',
        displayName: 'Nettstedsbygger',
        description: 'En nettstedsbygger lager sider uten kode, og legger dem på nett.',
        tagline: 'På nett, i takt med butikken',
        features: {
          0: 'Blokker i egen stil',
          1: 'En butikk med det virkelige lageret',
          2: 'Skjemaer som fyller listene',
          3: 'Eget domene',
        },
        faq: {
          0: { q: 'Kan jeg bruke domenet mitt?', a: 'Ja, eller kjøp et her.' },
          1: { q: 'Hva ser de besøkende mens jeg redigerer?', a: 'Siden slik du sist publiserte den.' },
        },
      },
      'chat-meetings': {
        name: 'Chat og møter',
        displayName: 'Chat og møter for team',
        description: 'Chat og møter lar folk snakke sammen med en gang, og finne igjen senere hva som ble sagt.',
        tagline: 'Snakk ved siden av arbeidet',
        features: {
          0: 'Kanaler og tråder',
          1: 'Samtaler fra nettleseren',
          2: 'Notater med det som ble lovet',
          3: 'Gjester uten konto',
        },
        faq: {
          0: { q: 'Kan kunder bli med i en samtale?', a: 'Ja, med en lenke og uten konto.' },
          1: { q: 'Blir alt tatt opp?', a: 'Ingenting, med mindre noen starter opptaket og alle kan se det.' },
        },
      },
      'pdf-tools': {
        name: 'PDF-verktøy',
        displayName: 'PDF-verktøy',
        description: 'PDF-verktøy endrer dokumenter som egentlig var ferdige.',
        tagline: 'Åpne, endre, signere, ferdig',
        features: {
          0: 'Tekst som forblir tekst',
          1: 'Merkevaren deres i et gammelt dokument',
          2: 'Signaturer i nettleseren',
          3: 'Mange brev fra én tabell',
        },
        faq: {
          0: { q: 'Hvor havner filene mine?', a: 'I deres eget arbeidsområde, og ingen andre steder.' },
          1: {
            q: 'Ser en endret PDF fortsatt lik ut?',
            a: 'Skrifter som ligger i filen, brukes der det er mulig. Du ser siden før du lagrer den.',
          },
        },
      },
    },
    competitors: {
      'stand-alone-crm': {
        name: 'Frittstående CRM',
        description: 'Et program bare for salg, ved siden av e-posten, fakturaene og kalenderen.',
        fits: 'Dere har et stort salgsteam med egne rutiner, og folk som passer på programmet.',
        differences: {
          0: { subject: 'Fakturaer', there: 'I et annet program, med en kobling', here: 'Laget av salget' },
          1: { subject: 'E-post', there: 'Kopiert dit av en utvidelse', here: 'I historikken av seg selv' },
          2: { subject: 'Kundeservice', there: 'Sett bare av sitt eget team', here: 'Sakene står ved siden av salget' },
        },
      },
      'contact-spreadsheet': {
        name: 'Kontakter i regneark',
        description: 'En tabell med navn, adresser og en kolonne for notater.',
        fits: 'Du er alene, og kjenner hver kunde.',
        differences: {
          0: {
            subject: 'Historikk',
            there: 'Det noen husket å skrive',
            here: 'E-post, samtaler og fakturaer etter dato',
          },
          1: { subject: 'Samarbeid', there: 'Den siste som lagrer, vinner', here: 'Alle ser endringene med en gang' },
          2: { subject: 'Oppfølging', there: 'I hodet ditt', here: 'Som oppgaver med en dag' },
        },
      },
      'legacy-erp-suite': {
        name: 'Tradisjonelt ERP-system',
        description: 'Et stort system, satt opp av konsulenter, for selskaper med en avdeling til hvert steg.',
        fits: 'Dere driver flere fabrikker, med regler som bare et eget system kan følge.',
        differences: {
          0: { subject: 'Start', there: 'Et prosjekt med konsulenter', here: 'Importer varene og begynn' },
          1: { subject: 'Endringer', there: 'Bestilt hos en partner', here: 'Gjort i innstillingene' },
          2: { subject: 'Folk', there: 'Noen få opplærte brukere', here: 'Alle, så langt dere gir dem tilgang' },
        },
      },
      'stock-spreadsheet': {
        name: 'Lager i regneark',
        description: 'En tabell som sier hvor mye det er, så lenge alle fører den.',
        fits: 'Dere har få varer, og én person som tar dem fra hyllen.',
        differences: {
          0: { subject: 'Salg', there: 'Trekkes fra for hånd', here: 'Trekkes fra ved hvert salg' },
          1: { subject: 'Bestillinger', there: 'Skrives når noe er tomt', here: 'Foreslås før det blir tomt' },
          2: { subject: 'Kostnader', there: 'Gjettet', here: 'Kjent for hver levering' },
        },
      },
      'shared-inbox': {
        name: 'Delt innboks',
        description: 'En postkasse som flere åpner med det samme passordet.',
        fits: 'To personer svarer på noen få meldinger om dagen, og sitter ved siden av hverandre.',
        differences: {
          0: {
            subject: 'Hvem som svarer',
            there: 'Den som åpner først, av og til to',
            here: 'Én person, sett av alle',
          },
          1: { subject: 'Gamle spørsmål', there: 'Funnet ved å søke', here: 'I historikken til kunden' },
          2: { subject: 'Sene svar', there: 'Merkes når noen klager', here: 'Merket før det er for sent' },
        },
      },
      'stand-alone-helpdesk': {
        name: 'Frittstående helpdesk',
        description: 'Et program bare for kundeservice, betalt for hver person som svarer.',
        fits: 'Dere har et stort team som jobber skift, med mål for hvert minutt.',
        differences: {
          0: { subject: 'Ordrer og fakturaer', there: 'Slått opp et annet sted', here: 'Ved siden av spørsmålet' },
          1: { subject: 'Kolleger', there: 'Trenger egen lisens for å hjelpe', here: 'Hjelper der de er' },
          2: { subject: 'Refusjoner', there: 'Bedt om på e-post', here: 'Gjort fra ordren' },
        },
      },
      'cash-register': {
        name: 'Kassaapparat',
        description: 'En maskin med taster, skuff og papirrull.',
        fits: 'Du selger noen få ting mot kontanter, og teller dem om kvelden.',
        differences: {
          0: { subject: 'Priser', there: 'Endret på maskinen', here: 'Endret én gang, for alle kasser' },
          1: { subject: 'Tall', there: 'En papirstrimmel', here: 'Per time, vare og person' },
          2: { subject: 'Regnskap', there: 'Skrevet inn fra strimmelen', here: 'Ført når kassen gjøres opp' },
        },
      },
      'tablet-till-app': {
        name: 'Kasseapp på nettbrett',
        description: 'En app for salg, med rapporter i sin egen konto.',
        fits: 'Dere har én butikk, og noen andre fører regnskapet og lageret.',
        differences: {
          0: { subject: 'Lager', there: 'Bare for butikken', here: 'Det samme som i nettbutikken' },
          1: { subject: 'Kunder', there: 'Poeng i appen', here: 'Kundene til hele bedriften' },
          2: { subject: 'Ansatte', there: 'Enda en liste', here: 'Vakter og timer går videre til lønn' },
        },
      },
      'newsletter-only-tool': {
        name: 'Verktøy bare for nyhetsbrev',
        description: 'En tjeneste som sender e-post til en liste du må ta med hver gang.',
        fits: 'Du skriver til lesere som ikke er kunder, én gang i måneden.',
        differences: {
          0: { subject: 'Lister', there: 'Eksportert og importert', here: 'Kundene deres, slik de er i dag' },
          1: { subject: 'Resultater', there: 'Åpnet og klikket', here: 'Besvart og kjøpt' },
          2: { subject: 'Bilder', there: 'Lastet opp på nytt', here: 'Fra egne filer' },
        },
      },
      'stand-alone-marketing-suite': {
        name: 'Frittstående program for markedsføring',
        description: 'Et stort program for kampanjer, med en kopi av kundene.',
        fits: 'Et team arbeider bare med kampanjer, i mange land.',
        differences: {
          0: { subject: 'Kunder', there: 'En kopi som må holdes ved like', here: 'De samme som salget ser' },
          1: { subject: 'Design', there: 'Laget et annet sted', here: 'Laget her, med merkevaren deres' },
          2: { subject: 'Budsjett', there: 'Satt i hvert nettverk', here: 'Fordelt og begrenset på ett sted' },
        },
      },
      'online-template-editor': {
        name: 'Maltjeneste på nett',
        description: 'Et nettsted med mange maler, som andre også bruker.',
        fits: 'Du trenger et kort nå og da, og har ingen merkevare å følge.',
        differences: {
          0: { subject: 'Stil', there: 'Malens', here: 'Merkevarens' },
          1: { subject: 'Priser og navn', there: 'Skrevet inn', here: 'Fylt ut fra listene deres' },
          2: { subject: 'Filer', there: 'Lastet ned og sendt', here: 'I teamets bibliotek' },
        },
      },
      'desktop-design-program': {
        name: 'Designprogram på egen maskin',
        description: 'Et program for fagfolk, installert på maskinene deres.',
        fits: 'Du tegner for trykk hele dagen, og trenger alle verktøy som finnes.',
        differences: {
          0: { subject: 'Kolleger', there: 'Ber om hver endring', here: 'Endrer det de har lov til' },
          1: { subject: 'Versjoner', there: 'Filer med lange navn', here: 'Én fil med historikk' },
          2: { subject: 'Tilbakemeldinger', there: 'På e-post', here: 'Ved siden av stedet det gjelder' },
        },
      },
      'shared-document-folder': {
        name: 'Delt dokumentmappe',
        description: 'Dokumenter i mapper, med navn fra den som skrev dem.',
        fits: 'Dere har få dokumenter, og én person som holder orden på dem.',
        differences: {
          0: { subject: 'Finne', there: 'Med navnet på en fil', here: 'Med et spørsmål' },
          1: { subject: 'Gamle tekster', there: 'Ved siden av de nye', here: 'I historikken til siden' },
          2: { subject: 'Lenker', there: 'Ryker når en fil flyttes', here: 'Følger siden' },
        },
      },
      'stand-alone-wiki': {
        name: 'Frittstående wiki',
        description: 'En wiki med egen konto, langt fra arbeidet den beskriver.',
        fits: 'Et team av skribenter passer på en stor håndbok.',
        differences: {
          0: { subject: 'Rettigheter', there: 'Satt opp en gang til', here: 'De samme som i teamet' },
          1: { subject: 'Kunder og prosjekter', there: 'Nevnt', here: 'Lenket, slik de er i dag' },
          2: { subject: 'Spørsmål', there: 'Stilt i chatten', here: 'Besvart der, fra wikien' },
        },
      },
      'connector-service': {
        name: 'Tjeneste for koblinger',
        description: 'En tjeneste som bærer data fra ett program til det neste.',
        fits: 'Dere bruker mange programmer som dere vil beholde.',
        differences: {
          0: { subject: 'Koblinger', there: 'Én for hvert program', here: 'Ingen innenfor Zorvex' },
          1: { subject: 'Pris', there: 'Etter antall steg', here: 'En del av arbeidsområdet' },
          2: { subject: 'Feil', there: 'Mellom to programmer', here: 'I én logg' },
        },
      },
      'home-made-scripts': {
        name: 'Hjemmelagde skript',
        description: 'Små programmer som noen har skrevet, og som kjører et sted.',
        fits: 'Dere har folk som skriver dem, og som blir.',
        differences: {
          0: { subject: 'Endringer', there: 'Av den som skrev dem', here: 'Av den som trenger dem' },
          1: { subject: 'Passord', there: 'I skriptet', here: 'Holdt for seg' },
          2: { subject: 'Stopp', there: 'Merket senere', here: 'Meldt med en gang' },
        },
      },
      'spreadsheet-invoicing': {
        name: 'Fakturaer i regneark',
        description: 'Fakturaen fra forrige måned, lagret med et nytt navn.',
        fits: 'Du skriver en faktura eller to i måneden, til de samme kundene.',
        differences: {
          0: { subject: 'Numre', there: 'Talt for hånd', here: 'Gitt i rekkefølge, aldri det samme to ganger' },
          1: { subject: 'Betalinger', there: 'Slått opp i banken', here: 'Koblet til fakturaen' },
          2: { subject: 'Mva.', there: 'Lagt sammen til slutt', here: 'Kjent for hver dag' },
        },
      },
      'online-invoice-generator': {
        name: 'Fakturaskjema på nett',
        description: 'Et skjema på et nettsted som gir deg en PDF.',
        fits: 'Du trenger én enkelt faktura i dag.',
        differences: {
          0: { subject: 'Kunder', there: 'Skrevet inn hver gang', here: 'Valgt fra listen din' },
          1: { subject: 'Purringer', there: 'Må du huske selv', here: 'Foreslått når en faktura er forfalt' },
          2: { subject: 'Regnskap', there: 'Skrevet på nytt', here: 'Føres av seg selv' },
        },
      },
      'desktop-accounting-program': {
        name: 'Regnskap på egen maskin',
        description: 'Et program på maskinen til den som fører regnskapet.',
        fits: 'Én person gjør alt, og ingen andre trenger tallene.',
        differences: {
          0: { subject: 'Kvitteringer', there: 'I en perm', here: 'Sammen med posteringen' },
          1: { subject: 'Tall', there: 'Når noen sender dem', here: 'Dagens, for dem som kan se dem' },
          2: { subject: 'Salg og lønn', there: 'Skrevet inn eller importert', here: 'Bokført av seg selv' },
        },
      },
      'bookkeeping-spreadsheet': {
        name: 'Regnskap i regneark',
        description: 'Inntekter og utgifter i en tabell, til regnskapsføreren vil ha mer.',
        fits: 'Bedriften har få betalinger og ingen ansatte.',
        differences: {
          0: { subject: 'Feil', there: 'Funnet ved årets slutt', here: 'Avvist når en postering ikke går opp' },
          1: { subject: 'Endringer', there: 'Setter ingen spor', here: 'Er egne posteringer' },
          2: { subject: 'Rapporter', there: 'Bygget av deg', here: 'Klare for alle perioder' },
        },
      },
      'stand-alone-task-board': {
        name: 'Frittstående oppgavetavle',
        description: 'Kort i kolonner, på et eget nettsted.',
        fits: 'Et lite team arbeider med én ting, uten kunder.',
        differences: {
          0: { subject: 'Filer', there: 'Lastet opp til hvert kort', here: 'Lenket fra biblioteket' },
          1: { subject: 'Kunder', there: 'Et navn på et kort', here: 'Med e-post og ordrer' },
          2: { subject: 'Timer', there: 'I et annet program', here: 'På oppgaven' },
        },
      },
      'task-spreadsheet': {
        name: 'Oppgaver i regneark',
        description: 'En tabell med oppgaver, navn og farger.',
        fits: 'Dere planlegger ett arrangement med noen få folk.',
        differences: {
          0: { subject: 'Nytt', there: 'Spør, eller åpne det', here: 'Du får beskjed når noe er ditt' },
          1: { subject: 'Rekkefølge', there: 'Sortert av den som var der sist', here: 'Etter dag og hast' },
          2: { subject: 'Ferdig', there: 'En farge', here: 'Et trinn som andre kan følge' },
        },
      },
      'stand-alone-hr-system': {
        name: 'Frittstående HR-system',
        description: 'Et program for HR, med en liste over folk ved siden av bedriftens egen.',
        fits: 'En stor HR-avdeling arbeider i mange land.',
        differences: {
          0: { subject: 'Kontoer', there: 'Laget en gang til', here: 'Slutter med siste arbeidsdag' },
          1: { subject: 'Lønn', there: 'Sendt til regnskapsføreren', here: 'Bokført i regnskapet' },
          2: { subject: 'Fravær', there: 'I sin egen kalender', here: 'I kalenderen til teamet' },
        },
      },
      'staff-spreadsheet': {
        name: 'Ansatte i regneark',
        description: 'En tabell med navn, lønn og fridager.',
        fits: 'Dere har en ansatt eller to.',
        differences: {
          0: {
            subject: 'Hemmeligheter',
            there: 'Åpne for den som finner filen',
            here: 'Åpne for dem som har lov til å se dem',
          },
          1: { subject: 'Fridager', there: 'Talt for hånd', here: 'Talt etter reglene' },
          2: { subject: 'Kontrakter', there: 'I en skuff', here: 'Hos den ansatte, signert' },
        },
      },
      'stand-alone-signing-service': {
        name: 'Frittstående e-signering',
        description: 'En tjeneste der du laster opp hvert dokument, og får det tilbake.',
        fits: 'Dere trenger signaturer av en egen juridisk type.',
        differences: {
          0: { subject: 'Dokumenter', there: 'Lastet opp hver gang', here: 'Skrevet og fylt ut her' },
          1: { subject: 'Etter signering', there: 'Lastet ned og arkivert', here: 'Hos salget eller den ansatte' },
          2: { subject: 'Pris', there: 'Per dokument eller person', here: 'En del av arbeidsområdet' },
        },
      },
      'print-sign-and-scan': {
        name: 'Skriv ut, signer og skann',
        description: 'Papir, penn og skanner.',
        fits: 'Loven krever blekk.',
        differences: {
          0: { subject: 'Tid', there: 'Til alle har vært ved en skriver', here: 'Til alle har sett på det' },
          1: { subject: 'Bevis', there: 'Et bilde av en signatur', here: 'Hvem som signerte hva, og når' },
          2: { subject: 'Sider som mangler', there: 'Merket senere', here: 'Ikke mulig' },
        },
      },
      'stand-alone-site-builder': {
        name: 'Frittstående nettstedsbygger',
        description: 'En tjeneste for nettsteder, med en liten butikk og en liste over besøkende.',
        fits: 'Nettstedet er alt dere driver på nett.',
        differences: {
          0: { subject: 'Produkter', there: 'Ført en gang til', here: 'Fra katalogen deres' },
          1: { subject: 'Meldinger', there: 'Kommer som e-post', here: 'Kommer som kunder og saker' },
          2: { subject: 'Stil', there: 'Satt opp på nytt', here: 'Merkevarens' },
        },
      },
      'self-hosted-blog-system': {
        name: 'Bloggsystem på egen server',
        description: 'Et program på egen server, med utvidelser fra mange utviklere.',
        fits: 'Dere har noen som holder server og utvidelser oppdatert.',
        differences: {
          0: { subject: 'Oppdateringer', there: 'Må dere installere selv', here: 'Gjort' },
          1: { subject: 'Utvidelser', there: 'Hver med sine feil', here: 'Trengs ikke for butikk og skjemaer' },
          2: {
            subject: 'Sikkerhet',
            there: 'Så god som den eldste utvidelsen',
            here: 'Publiserte sider kjører ikke noe program',
          },
        },
      },
      'stand-alone-team-chat': {
        name: 'Frittstående teamchat',
        description: 'En chat ved siden av alle andre programmer, full av lenker til dem.',
        fits: 'Teamet lever i chatten, og liker utvidelsene.',
        differences: {
          0: { subject: 'Oppgaver', there: 'Borte mellom meldingene', here: 'Laget av en melding' },
          1: { subject: 'Filer', there: 'Lastet opp på nytt', here: 'De fra biblioteket' },
          2: { subject: 'Møter', there: 'Et annet program', here: 'Ett klikk fra chatten' },
        },
      },
      'group-messenger': {
        name: 'Meldingsapp for grupper',
        description: 'Appen som alle har på mobilen fra før.',
        fits: 'Dere er en håndfull folk som også møtes privat.',
        differences: {
          0: { subject: 'Den som slutter', there: 'Tar meldingene med seg', here: 'Mister tilgangen samme dag' },
          1: { subject: 'Kvelder', there: 'Arbeid og privatliv i én liste', here: 'Stille når du sier det' },
          2: { subject: 'Søk', there: 'Å bla', here: 'Etter person, fil og dag' },
        },
      },
      'online-pdf-converter': {
        name: 'PDF-konvertering på nett',
        description: 'Et nettsted som tar imot en fil, og gir en annen tilbake.',
        fits: 'Du gjør én harmløs fil om til en annen type.',
        differences: {
          0: { subject: 'Filen din', there: 'På andres server', here: 'I arbeidsområdet ditt' },
          1: { subject: 'Endringer', there: 'Én type for hver side', here: 'Alle i ett verktøy' },
          2: { subject: 'Etterpå', there: 'En nedlasting', here: 'Delt, signert eller sendt' },
        },
      },
      'desktop-pdf-editor': {
        name: 'PDF-program på egen maskin',
        description: 'Et program for PDF-filer, med en lisens for hver maskin.',
        fits: 'Du gjør klar filer til et trykkeri hver dag.',
        differences: {
          0: { subject: 'Kolleger', there: 'Trenger også en lisens', here: 'Åpner det samme dokumentet' },
          1: { subject: 'Stil', there: 'Rettet linje for linje', here: 'Endret som en helhet' },
          2: { subject: 'Signering', there: 'Sendt på e-post', here: 'Bedt om fra filen' },
        },
      },
    },
  },
}
