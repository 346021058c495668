export default {
  'brandHub.title': 'Finn og endre logoer, farger og skrifter',
  'brandHub.answer':
    'Åpne **Merkevare › Merkevaresenter**. Et klikk på en farge kopierer den, og **Detaljer** i menyen har verdiene for trykk.\n\nTrykk på **Rediger** for å endre arket der du er. Redigeringsverktøyene tilbyr de nye fargene og logoene med en gang.\n\nBilder, filmer og tekster ligger på de andre fanene. **Ny mappe** kan holde noen av dem for visse grupper.',
  'brandHub.open': 'Åpne Merkevaresenter',
}
