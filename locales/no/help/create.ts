export default {
  'sizes.title': 'Få et design i en annen størrelse',
  'designHistory.title': 'Gå tilbake til en tidligere tilstand av et design',
  'designHistory.answer':
    'Åpne designet og **Historikk** ved siden av. Der står hvert steg siden du åpnet det, og versjonene fra før. Klikk på ett for å se på det, eller velg **Gjenopprett**. Du kan alltid gå tilbake dit arbeidet var.',
  'designHistory.open': 'Åpne prosjektene mine',
  'sizes.answer':
    'Åpne designet og trykk på **Endre størrelse** til høyre, under bredden og høyden. Kryss av for alle størrelsene du trenger, som Story og Banner, og trykk på **Lag kopier**. Kopiene ligger ved siden av originalen, og sier fra hvis noe ikke fikk plass.\n\nVil du endre selve designet, velger du **Selve designet**. Angre tar det tilbake.',
  'sizes.open': 'Åpne prosjektene mine',
  'designReuse.title': 'Bruk tekster og blokker om igjen, og les tekst i bilder',
  'designReuse.answer': `Åpne **Tekst** til venstre i et design. **Blokker** har ferdige blokker og dem som kollegene dine har lagret: høyreklikk på noe på siden og velg **Lagre til gjenbruk** for å legge til dine. **Mine** tar vare på tekster bare for deg.

Firmaets telefonnummer, adresse og lignende står under tekststilene. På siden endrer de seg selv når de endres i innstillingene.

Velg et bilde og åpne **Les tekst** for å få ut ordene i det.`,
  'designPictures.title': 'Finn bilder og videoer, og sett dem på siden',
  'designPictures.answer':
    'Åpne **Merkevare**, **Opplastinger** eller **Arkivbilder** til venstre i et design. Klikk på et bilde for å legge det til, eller dra det dit det skal være.\n\nVil du sette det i stedet for et annet, velger du det andre først, og så **Bytt ut** på det nye bildet. Menyen på hvert bilde gjør det også til bakgrunn for siden, og flytter dine egne til mapper.\n\nVideoer har sin egen fane alle tre stedene. Under **Opplastinger** kan du også legge til en med YouTube-lenken.',
  'designPictures.open': 'Åpne prosjektene mine',
  'design.title': 'Begynn på et design',
  'design.answer':
    'Åpne **Skap** og velg hva det skal bli: et design som en plakat eller en etikett, en presentasjon eller et innlegg. Alt du gjør, lagres underveis.\n\nEn PDF, en SVG eller et bilde kan også være begynnelsen: filen åpnes som et design med deler du kan flytte.',
  'design.open': 'Åpne Skap',
  'whiteboard.title': 'Planlegg sammen på en tavle',
  'whiteboard.answer':
    'Velg **Tavle** på Start, og skriv på den første lappen. **⌘Enter** (Ctrl+Enter på Windows) lager den neste ved siden av. Trykk **N** for en lapp hvor som helst, **R** for å tegne en seksjon, **L** for å koble to ting med en linje, **S** for stempler og **/** for å sette inn en mal ved navn. **F** viser alt.\n\nKlokken i topplinjen starter en tidtaker som alle til stede ser, eller en avstemning med tre stemmer til hver.',
  'whiteboard.open': 'Start en tavle',
  'templateRules.title': 'Bestem hva andre kan endre i en mal',
  'templateRules.answer':
    'Åpne malen, velg en tekst eller et bilde, og velg **Regler** til høyre. Der tillater eller forbyr du det folk gjør med det, og sier hva som kan skrives. Uten noe valgt bestemmer du over hele designet: nedlasting, utskrift, deling, formater og bakgrunner.\n\n**Vis som: Begrenset** viser deg det de andre møter. **Profiler** tar vare på reglene til andre maler, og gir dem til flere på én gang.',
  'templateRules.open': 'Åpne malene',
  'project.title': 'Finn et prosjekt igjen, eller gjenopprett det',
  'sortProjects.title': 'Rydd i prosjektene dine',
  'sortProjects.answer': `Under **Skap › Mine prosjekter** kan du dra prosjekter til en mappe, eller velge **Flytt til…** i menyen deres.

Kryss av for flere, på telefonen ved å holde på ett, for å flytte, arkivere eller slette dem sammen, eller laste dem ned som én ZIP. Det du arkiverer, venter under **Arkivert**. Det ingen har åpnet på seks måneder, står under **Ubrukte**.`,
  'project.answer':
    'Alt som er designet, skrevet eller filmet, står i **Skap › Mine prosjekter**. Søk på navn, eller velg en type. Det som er slettet, ligger under **Papirkurv**: trykk **Gjenopprett**.',
  'project.open': 'Åpne prosjektene',
  'variations.title': 'Lag en versjon av et design for hver rad i en tabell',
  'variations.answer': `Åpne designet og velg **Plassholdere** til venstre. **Finn plassholdere** foreslår det som skifter fra én versjon til den neste, og **Legg til plassholder** setter en ny på siden, eller kobler til elementet du har valgt.

Trykk så **Lag varianter** og velg en tabell: hver kolonne fyller en plassholder. Bla gjennom radene, rett det som er feil, og trykk **Lag**. Du får ett nytt design med sidene til hver rad, klart til å eksporteres samlet.`,
  'variations.open': 'Åpne prosjektene mine',
  'shortPosts.title': 'Få ideer til korte innlegg, og planlegg dem',
  'shortPosts.answer': `**Skap › Korte videoer** har nye ideer til deg hver dag. Åpne en for manus og tekst, eller trykk på **Nytt innlegg** og si med noen få ord hva det handler om. **Lag bilder** gjør fotoer til kvadratiske bilder med ordene og logoen din.

**Planlegg og rediger** gir et innlegg dagene sine. Du får en påminnelse klokken ni om å spille det inn, og klokken tolv om å legge det ut. Under **Historikk** finner du alt du har laget.`,
  'shortPosts.open': 'Åpne Korte videoer',
  'designColours.title': 'Gi et helt design andre farger, eller merkevarens utseende',
  'designColours.answer': `Åpne **Farger** til venstre i et design. Blyanten ved siden av en farge bytter den ut på alle sider. Pek på en palett for å se designet i den, klikk for å beholde den, og velg **Stokk om** for å fordele fargene på en annen måte.

**Bruk merkevaren**, under **Merkevare**, gir designet fargene, skriftene og logoen fra en merkevareprofil, og viser deg den første siden før og etter. Det som ikke lenger kan leses, får en annen farge.

For å rette på et utklipp velger du bildet og deretter **Finpuss**: Penselen tar bort deler eller henter dem tilbake.`,
}
