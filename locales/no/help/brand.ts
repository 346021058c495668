export default {
  'brandHub.title': 'Finn og endre logoer, farger og skrifter',
  'brandHub.answer':
    'Åpne **Merkevare › Merkevaresenter**. Et klikk på en farge kopierer den, og **Detaljer** i menyen har verdiene for trykk.\n\nTrykk på **Rediger** for å endre arket der du er. Redigeringsverktøyene tilbyr de nye fargene og logoene med en gang.\n\nBilder, filmer og tekster ligger på de andre fanene. **Ny mappe** kan holde noen av dem for visse grupper.',
  'brandHub.open': 'Åpne Merkevaresenter',
  'portals.title': 'Legg logoer, bilder og dokumenter på en side for andre',
  'portals.answer':
    'Åpne **Merkevare › Portaler** og trykk på **Ny portal**. Plusstegnet mellom to seksjoner legger til en ny, og et klikk på siden viser hva som kan stilles inn der.\n\nBesøkende ser siden når du trykker på **Publiser**. Senere endringer venter på **Publiser endringer**.\n\nUnder **Personer** inviterer du andre med hver sin lenke. De ser også delen for medlemmer.',
  'portals.open': 'Åpne Portaler',
  'shops.title': 'Åpne en butikk for kundene dine',
  'shops.answer':
    'Under **Kunder › Portaler** trykker du **Ny portal** og velger **Butikk**. Legg til produkter fra katalogen, og gi dem en annen pris der om du vil.\n\nUnder **Tilgang** sier du om kundene trenger et passord eller en invitasjon. Trykk **Slipp inn kundene** når alt er klart.\n\nBestillingene står blant alle andre under **Kunder › Ordrer**.',
  'shops.open': 'Åpne Portaler',
}
