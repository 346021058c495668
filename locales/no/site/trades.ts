/**
 * Holds the Norwegian copy for industries, use cases and PDF tasks as one plain nested object
 * keyed by slug. In industries, challenges and solutions pair up by index: for shops, challenge 0
 * (the web shop sells what is sold out) is answered by solution 0 (one stock for all channels), so
 * reorder both together. In pdfTools, howItWorks is a sequence whose numbers give the step order,
 * and its useCases are short examples unrelated to the useCases map beside it. Optional parts
 * vary: close-the-month has neither longDescription nor idealFor, answer-customers lacks only the
 * former, and restyle-pdf lists two examples where the other tools list three.
 */
export default {
  data: {
    industries: {
      shops: {
        name: 'Butikker',
        description: 'Selg over disk og på nett, fra én hylle.',
        challenges: {
          0: 'Nettbutikken selger det som er tomt',
          1: 'Prisene er ulike i butikken og på nett',
          2: 'Kveldene går med til regnskap',
        },
        solutions: { 0: 'Ett lager for alle kanaler', 1: 'Én katalog med prisene', 2: 'Kasseoppgjøret fører seg selv' },
      },
      restaurants: {
        name: 'Restauranter og kafeer',
        description: 'Bord, kjøkken og gjestenes mobiler bruker én meny.',
        challenges: {
          0: 'Bestillinger blir borte på vei til kjøkkenet',
          1: 'Bordbestillingene står i en bok',
          2: 'Vaktene avtales på melding',
        },
        solutions: {
          0: 'Bestillingene går rett til kjøkkenet',
          1: 'Gjestene bestiller på nett, de ansatte ser bordene',
          2: 'Folk bytter vakter selv',
        },
      },
      makers: {
        name: 'Verksteder og produsenter',
        description: 'Vit hva en ordre trenger, hva den koster, og når den går ut.',
        challenges: {
          0: 'Ingen vet hva som ligger på hyllen',
          1: 'Tilbud skrives etter hukommelsen',
          2: 'Kundene spør hvor ordren er',
        },
        solutions: {
          0: 'Lageret følger ordrer og produksjon',
          1: 'Tilbudene henter priser fra katalogen',
          2: 'Hver ordre viser hvor langt den er kommet',
        },
      },
      agencies: {
        name: 'Byråer og studioer',
        description: 'Fra den første ideen til den siste fakturaen, sammen med kunden.',
        challenges: {
          0: 'Tilbakemeldinger kommer på e-post, chat og telefon',
          1: 'Timene skrives ned på slutten av måneden',
          2: 'Filene har fem siste versjoner',
        },
        solutions: {
          0: 'Kundene kommenterer ved siden av det de mener',
          1: 'Stoppeklokken går på oppgaven',
          2: 'Én fil med historikk',
        },
      },
      'trades-and-construction': {
        name: 'Håndverk og bygg',
        description: 'Kontoret og byggeplassen vet det samme.',
        challenges: {
          0: 'Papirene kommer fra byggeplassen flere dager senere',
          1: 'Sertifikater går ut uten at noen merker det',
          2: 'Tilleggsarbeid blir aldri fakturert',
        },
        solutions: {
          0: 'Befaringer går uten dekning',
          1: 'Sertifikatene sier når de går ut',
          2: 'Timer og materialer kommer med på fakturaen',
        },
      },
      advisers: {
        name: 'Rådgivere og praksiser',
        description: 'Avtaler, dokumenter og fakturaer samlet rundt hver klient.',
        challenges: {
          0: 'En time krever tre meldinger',
          1: 'Avtaler venter på en signatur',
          2: 'Fortrolige filer sendes på e-post',
        },
        solutions: {
          0: 'Klientene bestiller en ledig time selv',
          1: 'De signerer på mobilen',
          2: 'Lenker kan ha passord og sluttdato',
        },
      },
    },
    useCases: {
      'from-offer-to-payment': {
        name: 'Fra tilbud til betaling',
        description: 'En ordre beholder kunden, prisene og filene sine hele veien.',
        longDescription: 'Send et tilbud, få det signert, lever, og send fakturaen. Pengene i banken finner den.',
        benefits: {
          0: 'Ingenting skrives to ganger',
          1: 'Alle ser hvor langt en ordre er kommet',
          2: 'Sene betalinger står øverst i listen',
        },
        idealFor: { 0: 'Bedrifter som selger til bedrifter', 1: 'Verksteder som lager på bestilling' },
      },
      'hire-and-pay': {
        name: 'Ansett og betal folk',
        description: 'Fra stillingsannonsen til den første lønnsslippen.',
        longDescription:
          'Lys ut en stilling, velg, og send tilbudet. Et signert tilbud blir til en ansatt, og den ansatte får lønn.',
        benefits: {
          0: 'Søkerne hører fra dere i tide',
          1: 'Nye folk finner det de trenger',
          2: 'Lønnen følger timer og fravær',
        },
        idealFor: { 0: 'Bedrifter som vokser', 1: 'Butikker med skiftende vakter' },
      },
      'launch-a-product': {
        name: 'Lanser et produkt',
        description: 'Bilder, sider, e-post og lager klare på samme dag.',
        longDescription: 'Lag bildene, legg produktet i katalogen, og skriv til kundene det er for.',
        benefits: { 0: 'Én plan for alle', 1: 'De samme bildene overalt', 2: 'Se hva lanseringen ga' },
      },
      'answer-customers': {
        name: 'Svar kundene sammen',
        description: 'E-post, chat og samtaler på ett sted, og ett svar.',
        benefits: {
          0: 'Ingen spørsmål besvares to ganger',
          1: 'Alle ser hva kunden har kjøpt',
          2: 'Gode svar blir tatt vare på',
        },
        idealFor: { 0: 'Team uten egen kundeserviceavdeling' },
      },
      'close-the-month': {
        name: 'Avslutt måneden',
        description: 'Fakturaer, regninger, lønn og kasse er i regnskapet før du begynner.',
        benefits: {
          0: 'Færre posteringer for hånd',
          1: 'Kvitteringene står sammen med posteringen',
          2: 'Avgiftstall for alle perioder',
        },
      },
    },
    pdfTools: {
      'edit-pdf': {
        name: 'Rediger en PDF',
        verb: 'Rediger',
        description: 'Endre tekst og bilder i en PDF, som om du hadde skrevet den selv.',
        seoTitle: 'Rediger en PDF i nettleseren',
        seoDescription: 'Åpne en PDF med tekst og bilder, endre dem, og lagre den på nytt.',
        howItWorks: {
          0: 'Åpne PDF-en i Skap',
          1: 'Klikk på en tekst eller et bilde, og endre det',
          2: 'Last den ned som PDF',
        },
        useCases: { 0: 'En dato som er flyttet', 1: 'En prisliste fra i fjor', 2: 'En brosjyre uten originalen' },
      },
      'restyle-pdf': {
        name: 'Gi en PDF ny stil',
        verb: 'Gi ny stil',
        description: 'Gi en gammel PDF merkevarens farger, skrifter og logo.',
        seoTitle: 'Gi en PDF nytt utseende',
        seoDescription: 'Sett merkevaren på en gammel PDF, og behold det som står der.',
        howItWorks: { 0: 'Velg PDF-en', 1: 'Se den i deres egen stil', 2: 'Rett det du vil, og last den ned' },
        useCases: { 0: 'Dokumenter fra før dere fikk ny logo', 1: 'Papirer fra et firma som er blitt en del av deres' },
      },
      'sign-pdf': {
        name: 'Få en PDF signert',
        verb: 'Signer',
        description: 'Send en PDF til signering i nettleseren, i den rekkefølgen du velger.',
        seoTitle: 'Få en PDF signert på nett',
        seoDescription: 'Folk signerer på alle mobiler, uten konto, og alle får et forseglet eksemplar.',
        howItWorks: {
          0: 'Velg PDF-en, og sett felter der folk skal signere',
          1: 'Send den',
          2: 'Alle får det forseglede eksemplaret',
        },
        useCases: { 0: 'Avtaler med kunder', 1: 'Arbeidsavtaler', 2: 'Samtykker' },
      },
      'letters-as-pdf': {
        name: 'Brev som PDF-filer',
        verb: 'Fyll ut',
        description: 'Skriv ett brev, og få en PDF for hver rad i en tabell.',
        seoTitle: 'Lag mange brev som PDF fra en tabell',
        seoDescription: 'Ett brev blir til en PDF for hver person i tabellen.',
        howItWorks: {
          0: 'Skriv brevet, med felter for det som er forskjellig',
          1: 'Velg tabellen',
          2: 'Last ned alle brevene samtidig',
        },
        useCases: { 0: 'Årlige brev til kunder', 1: 'Kursbevis', 2: 'Invitasjoner med navn' },
      },
    },
  },
}
