export default {
  'This code has ended': 'Denne koden er utløpt',
  'The file has not arrived': 'Filen har ikke kommet frem',
}
