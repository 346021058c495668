export default {
  'website.title': 'Bygg et nettsted',
  'website.answer':
    'Åpne **Skap** og velg **Nettsted**. Klikk på en blokk under **Legg til**, eller dra den inn på siden, og skriv over ordene. **Lag med KI** skriver en hel del slik du beskriver den. Bilder kommer fra enheten din, merkevaren eller filene dine.\n\nVelg **Telefon** øverst for å endre det som skal se annerledes ut der: Siden på datamaskinen blir som den er. Under **Sider** legger du til sider og setter dem i rekkefølge. **Del** gir andre en lenke der de kan klikke seg gjennom alle sammen.\n\nKolleger kan bygge samtidig. Du ser hvem som er på hvilken side, og så lenge dere arbeider på hver deres, blir alt tatt vare på.',
  'website.open': 'Nytt nettsted',
  'earlierPage.title': 'Gå tilbake til en tidligere tilstand av en side eller e-post',
  'earlierPage.answer':
    'Åpne nettstedet eller nyhetsbrevet, og **Historikk** ved siden. Klikk på en tilstand for å se på den, gi den et navn med blyanten, eller velg **Gjenopprett**. Det du har nå, blir liggende i historikken, og **Angre** henter det tilbake.',
  'earlierPage.open': 'Åpne nettsteder',
  'newsletter.title': 'Utform et nyhetsbrev',
  'newsletter.answer':
    'Åpne **Skap** og velg **Nyhetsbrev**. En mal kommer med logoen, navnet, adressen og fargene deres; under **Maler** finner du også andre farger til hele e-posten. Under **Felt** setter du inn navnet på leseren. **Lagre som mal**, i menyen bak navnet, tar vare på en e-post til neste gang.\n\n**Kontroll** sier hva som hindrer e-posten i å komme fram eller bli lest, og retter mye av det med ett klikk. **Enkel** og **Bare tekst** øverst viser e-posten slik andre e-postprogrammer gjør.\n\n**Bruk i en kampanje** lager et utkast av den. Der velger du hvem som får e-posten, og sender den.',
  'newsletter.open': 'Nytt nyhetsbrev',
  'publishSite.title': 'Sett et nettsted på nett',
  'publishSite.answer':
    'Trykk **Publiser** i redigeringen og velg en adresse. Det du endrer senere, ser besøkende først etter **Publiser endringer**, og med **Ta av nett** leser de at nettstedet er frakoblet.\n\nUnder **Kunder**, **Nettsteder**, finner fanen **Domene** en egen adresse, som company.example.',
  'publishSite.open': 'Åpne nettsteder',
  'siteShop.title': 'Selg på et nettsted',
  'siteShop.answer':
    'Åpne nettstedet under **Kunder**, **Nettsteder**, og slå på **Butikk**. Legg til produkter, og dra så **Produkter** fra gruppen **Butikk** inn på en side. En administrator kobler til Stripe under **Betaling**.\n\nPriser og lager på siden er alltid butikkens, uten å publisere på nytt. Det besøkende betaler for, vises under **Bestillinger**.',
  'siteShop.open': 'Åpne nettsteder',
  'dataPages.title': 'Lag mange sider fra en tabell',
  'dataPages.answer':
    'Åpne nettstedet og **Datasider** på siden. Merk tekstene og bildene som er ulike fra side til side, eller ta dem som er foreslått. **Lag sider fra en tabell** fyller dem så fra en CSV- eller Excel-fil, én side for hver rad, og du ser gjennom dem før de legges til.',
  'dataPages.open': 'Åpne nettsteder',
}
