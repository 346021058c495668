export default {
  'This code has expired': 'Denne koden er utløpt',
  'The file has not arrived': 'Filen har ikke kommet frem',
}
